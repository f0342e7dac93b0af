#include "MoviePlayerView/VODPlayer/Controllers/CommentViewController.h"
#include "BaseKit/FailureRecord.h"
#include "LogModel/LogModel.h"
#include "MoviePlayerView/VODPlayer/Anthology/EpisodeChoosers.h"
#include "platform/Log.h"
#include "platform/NotificationCenter.h"

CommentViewController::CommentViewController(QObject *parent) : BaseViewController(parent)
{
    anthologyView->delegate = this;
    connect(pageDrag, &PageDrag::draggedAway, this, [this] {
        if (delegate)
            delegate->CommentViewGestureBack();
    });
    pages->append(anthologyView);
    yrSegement->setTitles({"播放列表"});
    yrSegement->setChangeIndexBlock([this](int index) { clickChangePage(index); });
}

CommentViewController::~CommentViewController()
{
    if (activityWebView)
        activityWebView->clickBack();
    if (closeAllEpisodes)
        closeAllEpisodes();
}

void CommentViewController::viewDidLoad()
{
    BaseViewController::viewDidLoad();
    if (makeCommentView) {
        m_commentView = makeCommentView();
        m_commentView->setParent(this);
        pages->append(m_commentView);
        yrSegement->setTitles({"播放列表", "评论"});
    }
    NotificationCenter::observe(this, "WEBVIEW_CHANGEVIDEO_NOTIFICATION", [this](const Notification &chosen) {
        QMetaObject::invokeMethod(this, [this, episode = chosen.object] { webViewChangeVideo(episode); });
    });
    NotificationCenter::observe(this, "NeedRefreshVideoInfo", [this](const Notification &) { loadData(); });
    NotificationCenter::observe(this, "NetworkStatusChanged", [this](const Notification &) {
        if (anthologyView->isLoadFailed)
            loadData();
    });
}

void CommentViewController::clickChangePage(int page)
{
    if (page < 0 || page >= pages->rowCount())
        return;
    currentPage = page;
    yrSegement->setSelectedIndex(page, true);
}

// What the video is

void CommentViewController::setVideoID(qint64 videoID)
{
    m_videoID = videoID;
    m_urlReconnectNum = 0;
    anthologyView->setCurrentVideoID(videoID);
    loadData();
}

void CommentViewController::loadData()
{
    requestVideoInfo();
    if (m_commentView)
        m_commentView->loadData(m_videoID);
}

void CommentViewController::cancelNetOperation()
{
    m_retry.cancel();
    m_request.cancel();
}

void CommentViewController::requestVideoInfo()
{
    m_retry.cancel();
    anthologyView->isLoadFailed = false;
    m_request.start(PhoneVideoUrlOperation::getVideoInfo(this, m_videoID));
}

void CommentViewController::didDownloadedJsonData(const std::shared_ptr<JsonHttpOperation> &sender, const QVariant &object,
                                                  const Error &error)
{
    if (!m_request.accepts(sender))
        return;
    const QString video = "VideoId:" + QString::number(m_videoID);
    if (error) {
        LogError("VideoInfo->Fail,", video + ",Error:" + error.description);
        if (m_urlReconnectNum > 2 || isDismissed) {
            m_urlReconnectNum = 0;
            anthologyView->isLoadFailed = !isDismissed;
            return;
        }
        m_retry(3000, [this] {
            ++m_urlReconnectNum;
            if (!isDismissed)
                requestVideoInfo();
        });
        return;
    }
    const auto reply = record<PhoneVideoUrlOperation>(object);
    const bool isRefused = reply && isPresent(reply->err_code) && integer(reply->err_code) != 200;
    const auto info = reply && integer(reply->err_code) == 200 ? record<PhoneVideoInfo>(reply->data) : nullptr;
    if (!info) {
        if (!isRefused)
            publishFailureRecord("01.100003", "01.100003");
        LogError("VideoInfo->Error,", video + ",Code:" + (reply ? text(reply->err_code) : QString()));
        anthologyView->isLoadFailed = true;
        return;
    }
    LogModel::addPlayRecord(text(info->videoId) + ' ' + text(info->videoName));
    setVideoDetailObject(info);
}

void CommentViewController::setVideoDetailObject(const std::shared_ptr<PhoneVideoInfo> &info)
{
    videoDetailObject = std::make_shared<PhoneVideoInfo>(*info);
    NotificationCenter::post("CommentVC_Update_VideoInfo", objectOf(videoDetailObject));
    anthologyView->loadData(videoDetailObject);

    m_activity.cancel();
    isActivityButtonIn = false;
    const bool isThere = !text(info->videoActivityInfo->url).isEmpty();
    activityButton = isThere ? text(info->videoActivityInfo->img) : QString();
    if (isThere)
        m_activity(2000, [this] { isActivityButtonIn = true; });
    else if (activityWebView)
        activityWebView->clickBack();
}

void CommentViewController::clickActivityButton()
{
    if (!videoDetailObject)
        return;
    activityWebView = new ActivityWebView;
    activityWebView->startLoadWithUrl(text(videoDetailObject->videoActivityInfo->url));
}

// Another video

void CommentViewController::selectAnthology(const QVariantMap &episode)
{
    if (delegate)
        delegate->CommentViewCallBackAnthology(episode);
}

void CommentViewController::webViewChangeVideo(const QVariant &episode)
{
    if (integer(episode.toMap().value("videoId")) <= 0 || !delegate)
        return;
    anthologyView->isWebViewChange = true;
    delegate->CommentViewCallBackAnthology(episode.toMap());
}

#include "moc_CommentViewController.cpp"
