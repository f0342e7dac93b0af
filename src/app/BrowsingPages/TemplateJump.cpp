#include "BrowsingPages/TemplateJump.h"
#include "BaseKit/Addresses.h"
#include "BrowsingPages/RecommendViewController.h"
#include "MainView/AppStoreUtil.h"
#include "MainView/MainViewController.h"
#include "NetworkModel/JsonHttpOperation.h"
#include "StatisticsModel/SourceStatisticsConn.h"
#include "UIHelpper/Pages/PhoneNavigationViewController.h"
#include "UIHelpper/Ways.h"
#include "PlayerState/OrvoPlayerUtils.h"
#include "platform/Bundle.h"
#include "platform/Device.h"
#include "platform/OtherApps.h"

void TemplateJump::jumpHandle(const Card &card)
{
    if (text(card->jumpType).compare(QLatin1String("undefined"), Qt::CaseInsensitive) != 0)
        jumpByType(card, &TemplateJump::jumpToBrowser);
}

void TemplateJump::jumpByType(const Card &card, Operation unknownType)
{
    static const QHash<QString, Operation> operations{
        {"liveplayer", &TemplateJump::jumpToLive},
        {"videoplayer", &TemplateJump::jumpToVideoPlayer},
        {"subjectpage", &TemplateJump::jumpToSpecialTopic},
        {"videolibrary", &TemplateJump::jumpToLibrary},
        {"webview", &TemplateJump::jumpToWebView},
        {"browser", &TemplateJump::jumpToBrowser},
        {"otherapp", &TemplateJump::jumpToOtherApp},
    };
    const QString type = text(card->jumpType).toLower();
    if (!isPresent(card->jumpType) || type == QLatin1String("concertliveplayer")) {
        if (integer(card->activityId) == 0)
            jumpToAncLive(card);
        else
            integer(card->ext) == 1 ? jumpToPayLive(card) : jumpToConcertLive(card);
    } else if (const Operation operation = operations.value(type)) {
        (this->*operation)(card);
    } else {
        (this->*unknownType)(playErrorCard());
    }
}

TemplateJump::Card TemplateJump::playErrorCard()
{
    auto card = std::make_shared<TemplateData>();
    card->webUrl = QStringLiteral("%1?&code=%2&osType=ios&appVersion=%3&osVersion=%4&")
                       .arg(ZoderiJsonHttpOperation::buildPath(QStringLiteral("mobile/playerror")))
                       .arg(10021)
                       .arg(Bundle::shortVersion(), Device::systemVersionText());
    card->name = QString();
    return card;
}

void TemplateJump::jumpToConcertLive(const Card &card) { Ways::openActivityLive(integer(card->activityId), false); }
void TemplateJump::jumpToPayLive(const Card &card) { Ways::openActivityLive(integer(card->activityId), true); }

// A live card without an activity leads to the room that its link describes.
void TemplateJump::jumpToAncLive(const Card &card)
{
    const QVariantMap room = parameters(QUrl(text(card->webUrl)));
    if (integer(room["type"]) != 0)
        Ways::openAnchorRoom(room);
    else if (const qint64 activityId = integer(room["activityId"]); room.contains("type") && activityId > 0)
        Ways::openActivityLive(activityId, integer(card->ext) == 1);
    else
        jumpToWebView(playErrorCard());
}

void TemplateJump::jumpToLive(const Card &card) { Ways::openTVChannel(card); }

void TemplateJump::setVideoSource() const
{
    SourceStatisticsConn::sharedInstance().setVVSourceWithDic({{"VS" + sourceDigit, sourceId}});
}

void TemplateJump::jumpToVideoPlayer(const Card &card)
{
    setVideoSource();
    SourceStatisticsConn::sharedInstance().setPVSourceWithDic({{"PS" + sourceDigit, sourceId}});
    Ways::openVideo(OrvoPlayerUtils::shareInstance().applyAnthologyPolicy(*card));
}

static void push(const BaseViewController *page, BaseViewController *next)
{
    if (PhoneNavigationViewController *stack = page->navigationController())
        stack->pushViewController(next);
    else
        next->deleteLater();
}

void TemplateJump::jumpToSpecialTopic(const Card &card)
{
    push(page, Ways::makeTopicPage(libId, text(card->name), integer(card->subjectId)));
}

void TemplateJump::jumpToLibrary(const Card &card)
{
    const QVariant library = card && integer(card->libId) != 0 ? card->libId : libId;
    if (integer(library) != 0)
        push(page, Ways::makeMediaLibrary(library, card ? text(card->splitItem) : QString()));
}

void TemplateJump::jumpToWebView(const Card &card)
{
    std::optional<QString> sharePicture;
    if (integer(card->canShare) == 1)
        sharePicture = text(card->picUrl);
    push(page, Ways::makeWebPage(text(card->webUrl), text(card->name), sharePicture));
}

void TemplateJump::jumpToBrowser(const Card &card)
{
    const QUrl url(text(card->webUrl));
    if (url.scheme() == QLatin1String("http") || url.scheme() == QLatin1String("https"))
        OtherApps::open(url);
}

void TemplateJump::jumpToOtherApp(const Card &card)
{
    const QUrl url(text(card->playUrl));
    if (!OtherApps::canOpen(url) || !OtherApps::open(url))
        AppStoreUtil::shareInstance().openInAppAppStoreWithUrl(text(card->webUrl), MainViewController::singleton());
}

ChannelJump::ChannelJump(BaseViewController *page, const ChannelItem &channel)
    : TemplateJump(page, channel.libId), channelId(integer(channel.channelId))
{
    sourceDigit = QStringLiteral("1");
    sourceId = text(channel.channelId);
}

void ChannelJump::jumpHandle(const Card &card)
{
    if (integer(card->jumpChannel) == 1)
        jumpSwitchChannel(card);
    else
        jumpByType(card, &TemplateJump::jumpToWebView);
}

void ChannelJump::jumpSwitchChannel(const Card &card)
{
    auto *home = qobject_cast<RecommendViewController *>(page->parentViewController());
    if (home && isPresent(card->channelId) && integer(card->channelId) != channelId)
        home->showChannel(integer(card->channelId));
}

void ChannelJump::jumpToLive(const Card &card)
{
    setVideoSource();
    TemplateJump::jumpToLive(card);
}
