#include "BrowsingPages/TemplateViewController.h"
#include "MainView/MainViewController.h"
#include "ServiceApi/LoadingAD.h"
#include "ServiceApi/PlayHistory.h"
#include "StatisticsModel/OrvoStatisticsConn.h"
#include "StatisticsModel/SourceStatisticsConn.h"
#include "UIHelpper/Ways.h"
#include "platform/Archive.h"
#include "platform/NotificationCenter.h"
#include "platform/UserDefaults.h"

TemplateViewController::TemplateViewController(QObject *parent)
    : TemplateViewController(std::make_shared<ChannelItem>(), parent) {}

TemplateViewController::TemplateViewController(const std::shared_ptr<ChannelItem> &channel, QObject *parent)
    : TemplateTableViewController(parent), m_channelItem(channel), m_jump(this, *channel) {}

void TemplateViewController::viewDidLoad()
{
    TemplateTableViewController::viewDidLoad();
    const QString more = text(m_channelItem->hasMore).toLower();
    if (more == QLatin1String("record"))
        showTipRecord();
    else if (more == QLatin1String("lib"))
        showTipLib();
}

void TemplateViewController::viewDidAppear(bool animated)
{
    if (m_show && !MainViewController::singleton()->playerPage())
        postPageView();
    TemplateTableViewController::viewDidAppear(animated);
    showPullAd();
}

OperationPtr TemplateViewController::buildOperation()
{
    return Template::buildOperation(integer(m_channelItem->channelId), text(m_channelItem->type));
}

// A page that is still to appear reports its view then.
void TemplateViewController::changeStatus(bool show)
{
    m_show = show;
    if (show && appearance() == Appeared) {
        postPageView();
        if (isLoadFailed)                               // beside the chosen tab, with nobody to ask again
            startOperation();
    }
    updateAutoScroll();
}

void TemplateViewController::postPageView() const
{
    OrvoStatisticsConn::postPageViewStatisticsWithNumber("1", text(m_channelItem->channelId), {}, {}, "");
}

// The player leaves a record of the last video. None: it is over.
static std::shared_ptr<UserPlayRecordVideo> videoToContinue()
{
    const QByteArray bytes = UserDefaults::value(lastPlayKey).toByteArray();
    const auto video = record<UserPlayRecordVideo>(Archive::value(bytes).value_or(QVariant()));
    const bool isOver = !video || !isPresent(video->videoId) || integer(video->playTime) >= integer(video->duration) * 0.95;
    return isOver ? nullptr : video;
}

void TemplateViewController::showTipRecord()
{
    initTopFloatViewWithTittle(QStringLiteral("继续观看"), [this] {
        if (const auto video = videoToContinue())
            jumpToRecord(integer(video->videoId));
    }, [] {
        const auto video = videoToContinue();
        return video ? QStringLiteral("继续观看:%1").arg(text(video->title)) : QString();
    });
    NotificationCenter::observe(this, playRecordsDeletedNotification, [](const Notification &deleted) {
        const auto video = videoToContinue();
        if (video && deleted.object.value<QList<qint64>>().contains(integer(video->videoId)))
            UserDefaults::remove(lastPlayKey);
    });
}

void TemplateViewController::showTipLib()
{
    initTopFloatViewWithTittle(QStringLiteral("查看全部%1").arg(text(m_channelItem->channelName)),
                               [this] { m_jump.jumpToLibrary(nullptr); });
}

void TemplateViewController::jumpToRecord(qint64 videoId)
{
    SourceStatisticsConn::sharedInstance().setVVSourceWithDic({{"VS7", "2"}});
    SourceStatisticsConn::sharedInstance().setPVSourceWithDic({{"PS7", "2"}});
    topFloatView.value()->hide();
    Ways::openVideo(videoId);
}

void TemplateViewController::showPullAd()
{
    if (!pullAdImg.value().isEmpty())
        return;
    if (const auto loading = LoadingAD::defaultLoadingAD())
        if (const auto data = loading->dataRecord())
            pullAdImg = text(data->pullAds->imgUrl);
}

#include "moc_TemplateViewController.cpp"
