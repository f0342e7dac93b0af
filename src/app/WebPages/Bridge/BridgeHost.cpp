#include "WebPages/Bridge/BridgeHost.h"
#include "BaseKit/DeviceInfo.h"
#include "MainView/AppLinks.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "ServiceApi/UserInfoData.h"
#include "UIHelpper/Ways.h"
#include "WebPages/WebConfig.h"
#include "platform/Bundle.h"
#include "platform/OtherApps.h"
#include "platform/Url.h"
#include <QClipboard>
#include <QGuiApplication>

QVariantMap BridgeHost::getDeviceInfo()
{
    return {{"device", DeviceInfo::getDeviceModel()},
            {"osType", "ios"},
            {"appVersion", Bundle::shortVersion()},
            {"osVersion", Device::systemVersionText()},
            {"ticket", UserInfoAccesser::getUserTicket()},
            {"mac", Device::installationId()},
            {"channel", "AppStore"},
            {"idfa", DeviceInfo::getDeviceIDFA()},
            {"cid", ""},                                // only a push provider issues one
            {"IMEI", ""},
            {"Android_ID", ""}};
}

QString BridgeHost::getJsonWithDic(const QVariantMap &dic)
{
    return dic.isEmpty() ? QString() : QString::fromUtf8(QJsonDocument::fromVariant(dic).toJson(QJsonDocument::Compact));
}

std::optional<QVariant> BridgeHost::processSharedFunction(const QString &name, const QVariantList &args)
{
    if (isFunction(name, "getUserInfo")) {
        m_userFunction = webViewDelegate.successCallback();
        answerWithUserInfo(m_userFunction);
        return QVariant();
    }
    if (isFunction(name, "getDeviceInfo")) {
        QVariantMap device = getDeviceInfo();
        if (!m_webView->caller().isOfService())
            for (const char *own : {"ticket", "mac", "idfa"})
                device[own] = "";
        return getJsonWithDic(device);
    }
    if (isFunction(name, "sendToClipboard")) {
        if (!textArguments(args, 1))
            return QVariant();
        QGuiApplication::clipboard()->setText(args.first().toString());
        return args.first();
    }
    if (isFunction(name, "supportFunctions"))
        return QStringLiteral("login,getUserInfo,getDeviceInfo,openShake,showShareMenus,finish,toWalletActivity,sendToClipboard,"
                              "getActServerTime,getCurrentActInfo,winViaNativeChannel");
    if (isFunction(name, "jumpOtherApp")) {
        if (const auto app = objectArgument(args); app && m_webView->caller().isOfService())
            jumpOtherApp(*app);
        return QVariant();
    }
    return std::nullopt;
}

void BridgeHost::jumpOtherApp(const QVariantMap &app)
{
    const QUrl installed = urlFromText(text(app["jumpurl"]));
    if (WebConfig::isOtherApp(installed) && OtherApps::canOpen(installed))
        OtherApps::open(installed);
    else if (const QString download = text(app["downloadurl"]); !download.isEmpty())
        showInAppAppStoreWithUrl(download);
}

void BridgeHost::getIap(const QVariantMap &wanted)
{
    const qint64 videoId = integer(wanted["videoId"]);
    const QString type = text(wanted["iapType"]);
    if (videoId == 0 || type.isEmpty())
        return;
    Ways::openPurchasePage(videoId, type, type, 7, [webView = QPointer(m_webView)](BaseViewController *, bool) {
        if (webView)
            emit webView->reload();
    });
}

bool BridgeHost::hasTicketObject() { return isPresent(UserInfoAccesser::getUserInfo()->ticket); }

void BridgeHost::answerWithUserInfo(const PageCallback &callback)
{
    const auto user = UserInfoAccesser::getUserInfo();
    if (text(user->ticket).isEmpty() || !callback.document.isOfService())
        answerWithNobody(callback);
    else if (!callback.name.isEmpty())
        webViewDelegate.callSuccessCallback(callback, getJsonWithDic(user->getUserInfoDic()), "getUserInfo");
}

void BridgeHost::answerWithNobody(const PageCallback &callback) { webViewDelegate.callSuccessCallback(callback, "", "getUserInfo"); }

bool BridgeHost::webViewShouldStartLoadWithURL(const QString &url)
{
    const QUrl link = urlFromText(url);
    const bool isPlayer = link.scheme() == QLatin1String("zoderi");
    if (!isPlayer && link.scheme() != QLatin1String("itms-appss") && !WebConfig::isStoreHost(link))
        return true;
    if (m_webView->mayOpen())
        isPlayer ? openPlayerLink(link, fromWebPage) : showInAppAppStoreWithUrl(url);
    return false;
}
