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
#include "platform/Url.h"

TemplateJump::TemplateJump(BaseViewController *page, const std::optional<QVariant> &libId)
    : targets{
          {"concertliveplayer", &TemplateJump::jumpToActivity},
          {"liveplayer", &TemplateJump::jumpToLive},
          {"videoplayer", &TemplateJump::jumpToVideoPlayer},
          {"subjectpage", &TemplateJump::jumpToSpecialTopic},
          {"videolibrary", &TemplateJump::jumpToLibrary},
          {"webview", &TemplateJump::jumpToWebView},
          {"browser", &TemplateJump::jumpToBrowser},
          {"otherapp", &TemplateJump::jumpToOtherApp},
          {"undefined", nullptr},
      },
      page(page), libId(libId) {}

void TemplateJump::jumpHandle(const Card &card)
{
    const QString type = isPresent(card->jumpType) ? text(card->jumpType).toLower() : missingType;
    if (const Operation operation = targets.value(type, unknownType))
        operation(*this, card);
}

void TemplateJump::setSources(int digit, const QString &id)
{
    vvSource = {{QStringLiteral("VS%1").arg(digit), id}};
    pvSource = {{QStringLiteral("PS%1").arg(digit), id}};
}

static TemplateJump::Card playErrorCard()
{
    auto card = std::make_shared<TemplateData>();
    card->webUrl = QStringLiteral("%1?&code=%2&osType=ios&appVersion=%3&osVersion=%4&")
                       .arg(ZoderiJsonHttpOperation::buildPath(QStringLiteral("mobile/playerror")))
                       .arg(10021)
                       .arg(Bundle::shortVersion(), Device::systemVersionText());
    card->name = QString();
    return card;
}

void TemplateJump::jumpToUpdatePage(const Card &) { jumpToWebView(playErrorCard()); }
void TemplateJump::jumpToUpdatePageInBrowser(const Card &) { jumpToBrowser(playErrorCard()); }

void TemplateJump::jumpToActivity(const Card &card)
{
    if (integer(card->activityId) == 0)
        jumpToAncLive(card);
    else
        integer(card->ext) == 1 ? jumpToPayLive(card) : jumpToConcertLive(card);
}

void TemplateJump::jumpToConcertLive(const Card &card) { Ways::openActivityLive(integer(card->activityId), false); }
void TemplateJump::jumpToPayLive(const Card &card) { Ways::openActivityLive(integer(card->activityId), true); }

// A live card without an activity leads to the room that its link describes.
void TemplateJump::jumpToAncLive(const Card &card)
{
    const QVariantMap room = parameters(urlFromText(text(card->webUrl)));
    if (integer(room["type"]) != 0)
        Ways::openAnchorRoom(room);
    else if (const qint64 activityId = integer(room["activityId"]); room.contains("type") && activityId > 0)
        Ways::openActivityLive(activityId, integer(card->ext) == 1);
    else
        jumpToUpdatePage();
}

void TemplateJump::jumpToLive(const Card &card) { Ways::openTVChannel(card); }

void TemplateJump::jumpToVideoPlayer(const Card &card)
{
    if (!vvSource.isEmpty())
        SourceStatisticsConn::sharedInstance().setVVSourceWithDic(vvSource);
    if (!pvSource.isEmpty())
        SourceStatisticsConn::sharedInstance().setPVSourceWithDic(pvSource);
    if (willOpenVideo)
        willOpenVideo();
    Ways::openVideo(appliesAnthologyPolicy ? OrvoPlayerUtils::shareInstance().applyAnthologyPolicy(*card) : integer(card->videoId));
}

void TemplateJump::push(BaseViewController *next) const
{
    if (auto *stack = page ? page->navigationController() : MainViewController::singleton()->contentController())
        stack->pushViewController(next);
    else
        next->deleteLater();
}

void TemplateJump::jumpToSpecialTopic(const Card &card)
{
    push(Ways::makeTopicPage(libId.value_or(card->libId), text(card->name), integer(card->subjectId)));
}

void TemplateJump::jumpToLibrary(const Card &card)
{
    const QVariant library = card && integer(card->libId) != 0 ? card->libId : libId.value_or(QVariant());
    if (integer(library) != 0)
        push(Ways::makeMediaLibrary(library, card ? text(card->splitItem) : QString()));
}

void TemplateJump::jumpToWebView(const Card &card)
{
    std::optional<QString> sharePicture;
    if (integer(card->canShare) == 1)
        sharePicture = text(card->picUrl);
    push(Ways::makeWebPage(text(card->webUrl), text(card->name), sharePicture));
}

void TemplateJump::jumpToBrowser(const Card &card)
{
    if (const QUrl url = webAddress(text(card->webUrl)); !url.isEmpty())
        OtherApps::open(url);
}

void TemplateJump::jumpToOtherApp(const Card &card)
{
    const QUrl url = urlFromText(text(card->playUrl));
    if (!OtherApps::canOpen(url) || !OtherApps::open(url))
        AppStoreUtil::shareInstance().openInAppAppStoreWithUrl(text(card->webUrl), MainViewController::singleton());
}

ChannelJump::ChannelJump(BaseViewController *page, const ChannelItem &channel)
    : TemplateJump(page, channel.libId), channelId(integer(channel.channelId))
{
    setSources(1, text(channel.channelId));
    unknownType = &TemplateJump::jumpToUpdatePage;
    targets.remove("undefined");
    targets["liveplayer"] = [](TemplateJump &jump, const Card &card) {
        SourceStatisticsConn::sharedInstance().setVVSourceWithDic(jump.vvSource);
        jump.jumpToLive(card);
    };
}

void ChannelJump::jumpHandle(const Card &card)
{
    if (integer(card->jumpChannel) == 1)
        jumpSwitchChannel(card);
    else
        TemplateJump::jumpHandle(card);
}

void ChannelJump::jumpSwitchChannel(const Card &card)
{
    auto *home = qobject_cast<RecommendViewController *>(page->parentViewController());
    if (home && isPresent(card->channelId) && integer(card->channelId) != channelId)
        home->showChannel(integer(card->channelId));
}
