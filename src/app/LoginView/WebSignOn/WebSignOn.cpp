#include "LoginView/WebSignOn/WebSignOn.h"
#include "ServiceApi/SignIn.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "WebPages/WebConfig.h"
#include "platform/Url.h"

static QString ticketOfRedirect(const QString &url)
{
    const QUrl address = urlFromText(url);
    if (!WebConfig::isServiceHost(address) || !address.path().endsWith(QLatin1String("/user/loginSuccess")))
        return {};
    QString ticket;
    for (const QString &piece : url.section(u'#', 0, 0).section(u'?', 1).split(u'&'))
        if (const QStringList parts = piece.split(u'='); parts.size() == 2 && parts[0].toLower() == QLatin1String("ticket"))
            ticket = parts[1];
    return ticket;
}

bool WebSignOn::catchRedirect(const QString &url)
{
    const QString ticket = ticketOfRedirect(url);
    if (ticket.isEmpty())
        return false;
    cancelOperation();
    m_formerTicket = UserInfoAccesser::getUserTicket();
    m_caughtTicket = ticket;
    UserInfoAccesser::saveUserTicket(ticket);
    m_userInfoConnOperation.ask(UserInfoConn::buildUserInfoOperation(), [this](const auto &reply) {
        if (!completeSignIn(SignInPath::WebSignOn, reply->dataRecord()))
            return fail(networkBusyMessage);
        m_formerTicket.reset();
        m_ended({});
    }, [this](const NoAnswer &why) { fail(refusalMessage(why)); });
    return true;
}

void WebSignOn::cancelOperation()
{
    m_userInfoConnOperation.cancel();
    if (const auto former = std::exchange(m_formerTicket, std::nullopt); former && UserInfoAccesser::getUserTicket() == m_caughtTicket)
        UserInfoAccesser::saveUserTicket(*former);
}

void WebSignOn::fail(const QString &failure)
{
    cancelOperation();
    m_ended(failure);
}
