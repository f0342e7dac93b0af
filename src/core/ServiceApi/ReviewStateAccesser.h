#pragma once
#include <QString>
#include <memory>

class UserInfoData;

// Whether this release is under store review, and the account that the service lends for it.
class ReviewStateAccesser
{
public:
    static void saveReviewStatus(const QString &status);       // "1" under review
    static QString getReviewStatus();
    static void saveReviewTicket(const std::shared_ptr<const UserInfoData> &user);
    static QString getReviewTicket();
    static bool hasOwnAccount();                        // someone is signed in, and not with the lent account
    static void reWriteReviewTicket();                  // signs the lent account in, if there is one
    static bool alreadyFirstRewriteReviewUser();
    static void setAlreadyFirstRewriteReviewUser();
};
