#pragma once
#include "MoviePlayerView/VODPlayer/Anthology/AnthologyView.h"
#include "MoviePlayerView/Widgets/Pages/CommentViewControllerDelegate.h"
#include "MoviePlayerView/Widgets/Pages/PageDrag.h"
#include "UIHelpper/Pages/BaseViewController.h"
#include "UIHelpper/Widgets/YRSegementControl.h"
#include "UserPages/IAPUtil.h"
#include "WebPages/Pages/ActivityWebView.h"

// The comments of the video, on the panel's second page.
class VideoCommentView : public QObject
{
    Q_OBJECT
    QML_ANONYMOUS
public:
    using QObject::QObject;
    virtual void loadData(qint64 videoId) = 0;
};

// What lies under the player: the video's details and lists, and its comments. It asks what the video is, and tells the
// player's controls by "CommentVC_Update_VideoInfo".
class CommentViewController : public BaseViewController, public AnthologyDelegate, public IAPResultDelegate
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(CommentViewController, int, currentPage)
    SHOWS(CommentViewController, QString, activityButton)       // its picture; none: there is no activity
    SHOWS(CommentViewController, bool, isActivityButtonIn)
    OWNS(PageDrag, pageDrag)
    OWNS(YRSegementControl, yrSegement)
    Q_PROPERTY(QAbstractItemModel *pages READ shownPages CONSTANT)
    OWNS(AnthologyView, anthologyView)
public:
    explicit CommentViewController(QObject *parent = nullptr);
    ~CommentViewController() override;
    ViewList *const pages = new ViewList(this);
    QAbstractItemModel *shownPages() const { return pages; }
    Weak<CommentViewControllerDelegate> delegate;
    bool isDismissed = false;                           // the page is being left: nothing is tried again
    std::shared_ptr<PhoneVideoInfo> videoDetailObject;
    QPointer<ActivityWebView> activityWebView;

    void setVideoID(qint64 videoID);
    bool getNextUrl() { return anthologyView->getNextUrl(); }   // chooses the next episode, if there is one
    void cancelNetOperation();

    // The comments' room fills this; without it there is no second page.
    static inline std::function<VideoCommentView *()> makeCommentView;

    Q_INVOKABLE void clickChangePage(int page);
    Q_INVOKABLE void clickActivityButton();

    void viewDidLoad() override;
    void selectAnthology(const QVariantMap &episode) override;
    void loadAgain() override { loadData(); }
    void iapSuccess() override { requestVideoInfo(); }  // it says what may be downloaded

private:
    void loadData();
    void requestVideoInfo();
    void videoInfoFailed(const NoAnswer &why);
    void setVideoDetailObject(const std::shared_ptr<PhoneVideoInfo> &info);
    void webViewChangeVideo(const QVariant &episode);
    VideoCommentView *m_commentView = nullptr;
    Ask<PhoneVideoUrlOperation> m_request;
    int m_urlReconnectNum = 0;
    qint64 m_videoID = 0;
};
