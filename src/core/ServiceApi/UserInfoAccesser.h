#pragma once
#include <QString>

// Who is signed in: signed in means that the ticket is not empty.
class UserInfoAccesser
{
public:
    static QString getUserTicket();
    static bool isLogin() { return !getUserTicket().isEmpty(); }
};
