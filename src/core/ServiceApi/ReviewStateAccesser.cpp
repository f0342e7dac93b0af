/*
 * Remembers the review state in the user defaults and the lent account in the keychain, as a
 * record and a ticket under separate keys. reWriteReviewTicket() copies both into
 * UserInfoAccesser, which makes that account the current one. The "first rewrite" flag is only
 * kept here: reWriteReviewTicket() neither reads nor sets it.
 */
#include "ServiceApi/ReviewStateAccesser.h"
#include "BaseKit/Addresses.h"
#include "BaseKit/KeyChainUtils.h"
#include "ServiceApi/ApplicationConfig.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "ServiceApi/UserInfoData.h"
#include "platform/UserDefaults.h"

static QString reviewUserKey() { return ApplicationConfig::applicationKey(QStringLiteral("reviewuserinfo")); }
static QString reviewTicketKey() { return ApplicationConfig::applicationKey(QStringLiteral("reviewticket")); }
static const QString statusKey = QStringLiteral("reviewState"), rewrittenKey = QStringLiteral("firstRewriteReviewUser");

void ReviewStateAccesser::saveReviewStatus(const QString &status)
{
    UserDefaults::set(statusKey, status);
    UserDefaults::synchronize();
}

QString ReviewStateAccesser::getReviewStatus() { return text(UserDefaults::value(statusKey)); }

void ReviewStateAccesser::saveReviewTicket(const std::shared_ptr<const UserInfoData> &user)
{
    if (!user) {
        // Only the record goes; the ticket stays. reWriteReviewTicket() does nothing from then on,
        // while hasOwnAccount() still compares with the kept ticket.
        KeyChainUtils::remove(reviewUserKey());
        return;
    }
    KeyChainUtils::save(reviewUserKey(), objectOf(std::const_pointer_cast<UserInfoData>(user)));
    const QString ticket = text(user->ticket);
    keepTicketSecret(ticket);
    // For a record without a ticket, getReviewTicket() returns this word instead of an empty text.
    KeyChainUtils::save(reviewTicketKey(), ticket.isEmpty() ? QStringLiteral("ticket") : ticket);    // the word itself
}

QString ReviewStateAccesser::getReviewTicket() { return text(KeyChainUtils::load(reviewTicketKey())); }

bool ReviewStateAccesser::hasOwnAccount()
{
    // The lent account is recognised by its ticket alone.
    return UserInfoAccesser::isLogin() && UserInfoAccesser::getUserTicket() != getReviewTicket();
}

void ReviewStateAccesser::reWriteReviewTicket()
{
    const auto user = record<UserInfoData>(KeyChainUtils::load(reviewUserKey()));
    if (!user)
        return;
    UserInfoAccesser::saveUserData(user);
    UserInfoAccesser::saveUserTicket(getReviewTicket());
}

bool ReviewStateAccesser::alreadyFirstRewriteReviewUser() { return flag(UserDefaults::value(rewrittenKey)); }

void ReviewStateAccesser::setAlreadyFirstRewriteReviewUser()
{
    UserDefaults::set(rewrittenKey, 1);
    UserDefaults::synchronize();
}
