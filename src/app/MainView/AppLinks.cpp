#include "MainView/AppLinks.h"
#include "BaseKit/Addresses.h"
#include "BaseKit/Value.h"
#include "MainView/MainViewController.h"
#include "MainView/GTPush.h"
#include "ServiceApi/Push.h"
#include "StatisticsModel/OrvoStatisticsConn.h"
#include "StatisticsModel/SourceStatisticsConn.h"
#include "UIHelpper/Ways.h"
#include "platform/Clock.h"
#include "platform/Url.h"
#include "platform/UserDefaults.h"
#include <QUrlQuery>

void countAs(const char *code)
{
    SourceStatisticsConn::sharedInstance().setVVSourceWithDic({{"VS7", code}});
    SourceStatisticsConn::sharedInstance().setPVSourceWithDic({{"PS7", code}});
}

static bool isOwn(const QUrl &link)
{
    return link.scheme() == QLatin1String("zoderi") || link.scheme() == QLatin1String("orvotvapp");
}

void openPlayerLink(const QUrl &link, LinkSource source)
{
    const QString host = link.host().toLower();
    const QVariantMap given = parameters(link);
    const qint64 videoId = integer(given["videoId"]), activityId = integer(given["activityId"]);
    if (!isOwn(link) || host.isEmpty() || (activityId < 1 && videoId < 1))
        return;
    MainViewController::singleton()->clearForNewPlayer();
    if (host == QLatin1String("player") && videoId > 0) {
        countAs(source.video);
        Ways::openVideo(videoId);
    } else if (host == QLatin1String("concertplayer")) {
        countAs(source.live);
        if (integer(given["type"]) != 0)
            Ways::openAnchorRoom(given);
        else if (activityId > 0)
            Ways::openActivityLive(activityId, link.toString().contains(QLatin1String("isNeedPay=1"), Qt::CaseInsensitive));
    }
}

// Plays say for the rest of the day that a link led here, the next one that it was opened by it.
static void reportLink()
{
    QVariantMap extras;
    for (const char *name : {"ext1", "ext2", "ext3", "ext4", "ext5"})
        extras[name] = QString();
    const QString today = Clock::dateTime().toString(QStringLiteral("yyyyMMdd"));

    QVariantMap opened = extras;
    opened["act"] = QStringLiteral("schema");
    opened["bid"] = QStringLiteral("2.1.11");
    OrvoStatisticsConn::postDataWithDic(opened);
    opened["createTime"] = today;
    UserDefaults::set(QStringLiteral("schemasUri"), opened);

    extras["ext1"] = QStringLiteral("schema");
    extras["createTime"] = today;
    UserDefaults::set(QStringLiteral("aplaysUri"), extras);
}

static void openWebAddress(const QUrl &address)
{
    if (webAddress(address.toString(QUrl::FullyEncoded)).isEmpty())
        return;
    MainViewController::singleton()->clearForNewPlayer();
    Ways::openWebPage(address.toString(QUrl::FullyEncoded), {});
}

void openAppLink(const QString &text)
{
    const QUrl link = urlFromText(text);
    if (!isOwn(link))
        return;
    reportLink();
    if (link.host().toLower() == QLatin1String("webview"))
        openWebAddress(urlFromText(QUrlQuery(link).queryItemValue(QStringLiteral("url"), QUrl::FullyDecoded)));
    else
        openPlayerLink(link, fromOutside);
}

void openPushedPage(const QVariantMap &payload)
{
    if (isPushSwitchedOff())
        return;
    const auto message = Push::instance(payload);
    const qint64 type = integer(message->type), videoId = integer(message->videoId), activityId = integer(message->activityId);
    QVariantMap click = payload;
    click.insert(OrvoStatisticsConn::getCommDictionary());
    OrvoStatisticsConn::buildPushClickWithDic(click);
    if (type == 2)
        return openWebAddress(urlFromText(text(message->content)));
    const bool isLive = type == 3 || type == 4;
    if (!(type == 1 && videoId > 0) && !(isLive && activityId > 0))
        return;
    MainViewController::singleton()->clearForNewPlayer();
    countAs("7");
    isLive ? Ways::openActivityLive(activityId, type == 4) : Ways::openVideo(videoId);
}
