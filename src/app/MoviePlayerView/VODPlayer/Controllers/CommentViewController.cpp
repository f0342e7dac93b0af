#include "MoviePlayerView/VODPlayer/Controllers/CommentViewController.h"
#include "BaseKit/FailureRecord.h"
#include "LogModel/LogModel.h"
#include "MoviePlayerView/VODPlayer/Anthology/Chooser/AllAnthologyView.h"
#include "platform/Log.h"
#include "platform/NotificationCenter.h"
#include "platform/RunLoop.h"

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
    AllAnthologyView::close();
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
    // Below a film that plays after all, the buttons would still be those of the video before.
    NotificationCenter::observe(this, "kNotifyPlayerGetURL", [this](const Notification &) {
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
    anthologyView->setCurrentVideoID(videoID);
    loadData();
}

void CommentViewController::loadData()
{
    m_urlReconnectNum = 0;
    anthologyView->isLoadFailed = false;
    requestVideoInfo();
    if (m_commentView)
        m_commentView->loadData(m_videoID);
}

void CommentViewController::cancelNetOperation()
{
    DelayedCalls::cancel(this, "retry");
    m_request.cancel();
}

void CommentViewController::requestVideoInfo()
{
    DelayedCalls::cancel(this, "retry");
    const OperationPtr call = PhoneVideoUrlOperation::getVideoInfo(m_videoID);
    call->request.isRepeatedByCaller = true;
    call->exceptionEnable = m_urlReconnectNum == 0;     // one failure record for one trouble
    m_request.ask(call, [this](const auto &reply) {
        const auto info = reply->dataRecord();
        if (!info)
            return videoInfoFailed({{}, reply, {}, {}});
        LogModel::addPlayRecord(text(info->videoId) + ' ' + text(info->videoName));
        setVideoDetailObject(info);
    }, [this](const NoAnswer &why) { videoInfoFailed(why); }, m_urlReconnectNum < 3 ? Call() : [this] { requestVideoInfo(); });
}

// Without an answer it is asked for three times more, before that is left to the request. The film plays on without it, but
// not on to the next episode.
void CommentViewController::videoInfoFailed(const NoAnswer &why)
{
    const QString video = "VideoId:" + QString::number(m_videoID);
    if (why.error) {
        LogError("VideoInfo->Fail,", video + ",Error:" + why.error.description);
    } else {
        if (m_urlReconnectNum == 0 && (why.code() == 200 || why.code() == 0))      // no refusal, but nothing that can be read
            publishFailureRecord("01.100003", "01.100003");
        LogError("VideoInfo->Error,", video + ",Code:" + (why.refusal ? text(why.refusal->err_code) : QString()));
    }
    if (isDismissed)
        return;
    if (!why.isRefused() && m_urlReconnectNum < 3)
        return DelayedCalls::after(3, this, "retry", [this] {
            ++m_urlReconnectNum;
            requestVideoInfo();
        });
    anthologyView->isLoadFailed = true;
}

void CommentViewController::setVideoDetailObject(const std::shared_ptr<PhoneVideoInfo> &info)
{
    videoDetailObject = std::make_shared<PhoneVideoInfo>(*info);
    NotificationCenter::post("CommentVC_Update_VideoInfo", objectOf(videoDetailObject));
    anthologyView->loadData(videoDetailObject);

    DelayedCalls::cancel(this, "showActivity");
    isActivityButtonIn = false;
    const bool isThere = !text(info->videoActivityInfo->url).isEmpty();
    activityButton = isThere ? text(info->videoActivityInfo->img) : QString();
    if (isThere)
        DelayedCalls::after(2, this, "showActivity", [this] { isActivityButtonIn = true; });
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
