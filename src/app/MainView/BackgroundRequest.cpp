#include "MainView/BackgroundRequest.h"
#include "MainView/Configuration.h"
#include "MainView/MainViewController.h"
#include "ServiceApi/Account.h"
#include "ServiceApi/ApplicationConfig.h"
#include "ServiceApi/ChannelList.h"
#include "ServiceApi/LoadingAD.h"
#include "ServiceApi/MediaLibrary.h"
#include "ServiceApi/RSADataAccesser.h"
#include "ServiceApi/ReviewStateAccesser.h"
#include "ServiceApi/SignIn.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "UIHelpper/Alerts/Toast.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "platform/RunLoop.h"

void BackgroundRequest::start()
{
    m_reviewState.ask(UserCheckUpdateConn::buildOperation(), [this](const auto &reply) { reviewStateArrived(*reply); }, {});
    m_channelList.ask(ChannelList::buildOperation(), &ChannelList::saveChannelData, {});
    m_loadingAD.ask(LoadingAD::buildOperation(), &LoadingAD::saveLoadingAD, {});
    m_filter.ask(Filter::buildOperation(), &Filter::saveDefaultFilter, {});
    // A certificate, no reply in the service's envelope.
    m_rsaKey.ask(RsaKeyConn::getData(), {}, [](const NoAnswer &key) { RSADataAccesser::saveReply(key.body); });
    askForModuleConfig();
    // A page's calls are refused together, and some pages have words of their own for it.
    JsonHttpOperation::ticketRefused = [] {
        MainViewController *const root = MainViewController::singleton();
        DelayedCalls::cancel(root, "checkTicketState");
        DelayedCalls::after(1, root, "checkTicketState", [root] { root->background.checkTicketState(); });
    };
}

// Until it comes, whatever the service says first: without it there is no casting, and no feedback goes out.
void BackgroundRequest::askForModuleConfig()
{
    m_moduleConfig.ask(YFConfigData::buildYFStatusOperation(), [](const auto &reply) {
        if (const auto config = reply->dataRecord()) {
            ApplicationConfig::singleton().setModuleConfig(config);
            applyConfiguration(*config);
        }
    }, [this](const NoAnswer &) { m_moduleConfig.leaveWord([this] { askForModuleConfig(); }); });
}

void BackgroundRequest::checkTicketState()
{
    const QString ticket = UserInfoAccesser::getUserTicket();
    if (ticket.isEmpty())
        return;
    const auto refused = [ticket] {
        if (UserInfoAccesser::getUserTicket() != ticket)
            return;
        endSignIn();
        showToastWithMessage(&KeyWindow::shared(), "登录已过期，请重新登录");
    };
    m_ticketState.ask(CheckTicketConn::checkTicketOperation(), [refused](const auto &reply) {
        const auto state = reply->dataRecord();
        // Only a plain no signs out, not whatever else doesn't read as yes.
        if (state && QStringList{"0", "false", "no"}.contains(text(state->ticketState), Qt::CaseInsensitive))
            refused();
    }, [refused](const NoAnswer &why) {
        if (why.refusal && why.refusal->refusesTicket())
            refused();
    });
}

void BackgroundRequest::reviewStateArrived(const UserCheckUpdateConn &reply)
{
    const auto state = reply.dataRecord();
    const bool isUnderReview = state && integer(state->reviewState) == 1;
    ReviewStateAccesser::saveReviewStatus(isUnderReview ? QStringLiteral("1") : QStringLiteral("0"));
    if (!isUnderReview && !ReviewStateAccesser::hasOwnAccount())
        endSignIn();                                    // with the account that was lent for it
    if (isUnderReview)
        m_reviewTicket.ask(UserCheckUpdateConn::buildGetReviewTicketOperation(),
                           [this](const auto &reply) { reviewTicketArrived(*reply); }, {});
}

// The service lends an account to whoever reviews this release; it is signed in once, and gets a new ticket at each start.
void BackgroundRequest::reviewTicketArrived(const UserCheckUpdateConn &reply)
{
    const auto user = record<UserInfoData>(reply.data);
    if (!user)
        return;
    const bool isSignedIn = UserInfoAccesser::isLogin() && !ReviewStateAccesser::hasOwnAccount();
    ReviewStateAccesser::saveReviewTicket(user);
    if (ReviewStateAccesser::alreadyFirstRewriteReviewUser() && !isSignedIn)
        return;
    ReviewStateAccesser::setAlreadyFirstRewriteReviewUser();
    ReviewStateAccesser::reWriteReviewTicket();
}
