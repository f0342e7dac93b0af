#include "UserPages/Purchase/NewIAPViewController.h"
#include "BaseKit/Digest.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "ServiceApi/UserInfoData.h"
#include "StatisticsModel/AuditBxrStatisticsData.h"
#include "StatisticsModel/OrvoStatisticsConn.h"
#include "UIHelpper/Pages/PhoneNavigationViewController.h"
#include "WebPages/Pages/WebViewController.h"
#include "WebPages/WebConfig.h"
#include "platform/Bundle.h"
#include "platform/Device.h"
#include "platform/NotificationCenter.h"
#include "platform/UserDefaults.h"

NewIAPViewController::NewIAPViewController(qint64 videoId, const QString &iapType, const QString &sourceType, int entranceType,
                                           IAPCommonUtil::CloseBlock closeActionBlock)
    : m_videoId(videoId), m_iapType(iapType), m_sourceType(sourceType), m_entranceType(entranceType),
      m_closeActionBlock(std::move(closeActionBlock))
{
}

void NewIAPViewController::viewDidLoad()
{
    m_webUrl = QStringLiteral("%1?&videoId=%2&appVersion=%3&osVersion=%4&iapType=%5&sourceType=%6")
                   .arg(WebConfig::orderHost().resolved(QUrl("/pay/ios/index.html")).toString(), QString::number(m_videoId),
                        URLEncodedString(Bundle::shortVersion()), Device::systemVersionText(), URLEncodedString(m_iapType),
                        URLEncodedString(m_sourceType));
    webView->isOpaque = false;
    webView->commonJSWebViewDelegate = this;
    webView->loginPageOrientation = 1;
    setCloseButton([this] { closeButtonTapped(); });
    NotificationCenter::observe(this, "turnOnUpload", [this](const Notification &) {
        UserInfoAccesser::isLogin() ? loginSuccess() : webView->reload();      // it offers to sign in again
    });
    IAPEntranceNotifition();
}

void NewIAPViewController::viewDidAppear(bool)
{
    OrvoStatisticsConn::postPageViewStatisticsWithNumber("50", m_webUrl, {}, {}, "0");
}

void NewIAPViewController::viewWillDisappear(bool) { IAPUtil::sharedHelper().leaveToItself(); }     // a link may take it away, too

void NewIAPViewController::IAPEntranceNotifition()
{
    if (m_entranceType <= 6)
        NotificationCenter::post("IAPPAYSuccessNotification",
                                 QVariantMap{{"videoid", m_videoId < 1 ? "" : QString::number(m_videoId)},
                                             {"type", QString::number(m_entranceType == 5 ? 2 : m_entranceType + 1)}});
    if (m_videoId != 0)
        return;
    AuditBxrStatisticsData audit;
    audit.act = QStringLiteral("vip");
    audit.pagename = QString(m_entranceType == 3 ? "U" : "KW");
    OrvoStatisticsConn::buildAuditBxrWithDic(audit.getDictionaryParams());
    UserDefaults::set("AUDIT_PAGENAME", audit.pagename);
}

QVariant NewIAPViewController::processJSFromMethod(const QString &name, const QVariantList &args, Error *)
{
    const auto object = objectArgument(args);
    if (isFunction(name, "VIPAuth") && object) {
        IAPUtil::sharedHelper().iapDelegate = this;
        IAPUtil::sharedHelper().buyWithProductId(*object, m_sourceType, m_entranceType == 6);
    } else if (isFunction(name, "jumpPage") && navigationController()) {
        navigationController()->pushViewController(new WebViewController(object ? text(object->value("url")) : QString()));
    } else if (isFunction(name, "finish")) {
        m_success = true;
        closeButtonTapped();
    }
    return {};
}

void NewIAPViewController::webViewDidFinishLoad()
{
    webView->readTitle([this](const QString &title) {
        if (!title.isEmpty())
            setNavigationBarTitle(title);
    });
}

void NewIAPViewController::iapSuccess()
{
    m_success = true;
    emit webView->reload();
}

void NewIAPViewController::loginSuccess() { m_success = m_entranceType == 3 || integer(UserInfoAccesser::getUserInfo()->isVip) == 1; }

void NewIAPViewController::closeButtonTapped()
{
    if (!m_hold)                                        // on its way out
        return;
    m_hold.reset();
    webView->removeFromSuperview();
    if (m_closeActionBlock)
        m_closeActionBlock(this, m_success);
    if (BaseViewController *presenter = presentingViewController())
        presenter->dismissViewController();
    OrvoStatisticsConn::comeBackFromPage("50");
}

#include "moc_NewIAPViewController.cpp"
