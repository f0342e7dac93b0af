#include "MainView/BackgroundRequest.h"
#include "MainView/Configuration.h"
#include "ServiceApi/Account.h"
#include "ServiceApi/ApplicationConfig.h"
#include "ServiceApi/ChannelList.h"
#include "ServiceApi/LoadingAD.h"
#include "ServiceApi/MediaLibrary.h"
#include "ServiceApi/RSADataAccesser.h"
#include "ServiceApi/ReviewStateAccesser.h"
#include "ServiceApi/SignIn.h"
#include "ServiceApi/UserInfoAccesser.h"

void BackgroundRequest::start()
{
    m_reviewState.start(UserCheckUpdateConn::buildOperation(this));
    m_channelList.start(ChannelList::buildOperation(this));
    m_loadingAD.start(LoadingAD::buildOperation(this));
    m_filter.start(Filter::buildOperation(this));
    m_rsaKey.start(RsaKeyConn::getData(this));
    m_moduleConfig.start(YFConfigData::buildYFStatusOperation(this));
    playRecords.restart();
    favorites.restart();
}

void BackgroundRequest::checkTicketState()
{
    m_checkedTicket = UserInfoAccesser::getUserTicket();
    if (!m_checkedTicket.isEmpty())
        m_ticketState.start(CheckTicketConn::checkTicketOperation(this));
}

void BackgroundRequest::didDownloadedJsonData(const std::shared_ptr<JsonHttpOperation> &sender, const QVariant &object,
                                              const Error &error)
{
    if (m_rsaKey.accepts(sender)) {                     // a certificate, no reply in the service's envelope
        RSADataAccesser::saveReply(object);
        return;
    }
    const auto reply = record<JsonData>(object);
    if (error || !reply || integer(reply->err_code) != 200)
        return;
    if (m_reviewState.accepts(sender))
        reviewStateArrived(object);
    else if (m_reviewTicket.accepts(sender))
        reviewTicketArrived(object);
    else if (m_channelList.accepts(sender))
        ChannelList::saveChannelData(record<ChannelList>(object));
    else if (m_loadingAD.accepts(sender))
        LoadingAD::saveLoadingAD(record<LoadingAD>(object));
    else if (m_filter.accepts(sender))
        Filter::saveDefaultFilter(record<Filter>(object));
    else if (m_moduleConfig.accepts(sender))
        moduleConfigArrived(object);
    else if (m_ticketState.accepts(sender))
        ticketStateArrived(object);
}

void BackgroundRequest::reviewStateArrived(const QVariant &reply)
{
    const auto state = record<UserCheckUpdateConn>(reply)->dataRecord();
    const bool isUnderReview = state && integer(state->reviewState) == 1;
    ReviewStateAccesser::saveReviewStatus(isUnderReview ? QStringLiteral("1") : QStringLiteral("0"));
    if (isUnderReview)
        m_reviewTicket.start(UserCheckUpdateConn::buildGetReviewTicketOperation(this));
}

// The service lends an account to whoever reviews this release; it is signed in once.
void BackgroundRequest::reviewTicketArrived(const QVariant &reply)
{
    const auto user = record<UserInfoData>(record<JsonData>(reply)->data);
    if (!user)
        return;
    ReviewStateAccesser::saveReviewTicket(user);
    if (ReviewStateAccesser::alreadyFirstRewriteReviewUser())
        return;
    ReviewStateAccesser::setAlreadyFirstRewriteReviewUser();
    ReviewStateAccesser::reWriteReviewTicket();
}

void BackgroundRequest::ticketStateArrived(const QVariant &reply)
{
    const auto state = record<CheckTicketConn>(reply)->dataRecord();
    // Only a plain no signs out, not whatever else doesn't read as yes.
    const bool isRefused = state && QStringList{"0", "false", "no"}.contains(text(state->ticketState), Qt::CaseInsensitive);
    if (isRefused && UserInfoAccesser::getUserTicket() == m_checkedTicket)
        signOutLocally();
}

void BackgroundRequest::moduleConfigArrived(const QVariant &reply)
{
    const auto config = record<ModuleConfig>(reply)->dataRecord();
    if (!config)
        return;
    ApplicationConfig::singleton().setModuleConfig(config);
    applyConfiguration(*config);
}
