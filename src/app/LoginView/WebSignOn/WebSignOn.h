#pragma once
#include "NetworkModel/Ask.h"
#include "ServiceApi/Account.h"
#include <optional>

// Signing in on the service's own web pages, which end on an address with the ticket. It holds only once the service has
// named its user; else, and when this goes before, the former ticket is back.
class WebSignOn
{
public:
    explicit WebSignOn(std::function<void(const QString &failure)> ended) : m_ended(std::move(ended)) {}     // none: signed in
    ~WebSignOn() { cancelOperation(); }
    bool catchRedirect(const QString &url);             // true: it had a ticket, and the service is being asked
    void cancelOperation();
private:
    void fail(const QString &failure);
    const std::function<void(const QString &)> m_ended;
    Ask<UserInfoConn> m_userInfoConnOperation;
    std::optional<QString> m_formerTicket;              // while the service is asked
    QString m_caughtTicket;
};
