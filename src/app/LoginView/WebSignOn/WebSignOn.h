#pragma once
#include "NetworkModel/RequestSlot.h"
#include <optional>

// Signing in on the service's own web pages, which end on an address with the ticket. It holds only once the service has
// named its user; else, and when this goes before, the former ticket is back.
class WebSignOn : public JsonHttpOperationDelegate
{
public:
    explicit WebSignOn(std::function<void(const QString &failure)> ended) : m_ended(std::move(ended)) {}     // none: signed in
    ~WebSignOn() override { cancelOperation(); }
    bool catchRedirect(const QString &url);             // true: it had a ticket, and the service is being asked
    void cancelOperation();
private:
    void didDownloadedJsonData(const std::shared_ptr<JsonHttpOperation> &sender, const QVariant &object, const Error &error) override;
    const std::function<void(const QString &)> m_ended;
    RequestSlot m_userInfoConnOperation;
    std::optional<QString> m_formerTicket;              // while the service is asked
    QString m_caughtTicket;
};
