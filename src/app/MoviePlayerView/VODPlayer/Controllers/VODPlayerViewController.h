#pragma once
#include "MoviePlayerView/VODPlayer/Controllers/CommentViewController.h"
#include "MoviePlayerView/VODPlayer/VODView/VODView.h"
#include "MoviePlayerView/Widgets/Pages/MoviePlayerViewController.h"

// The page of a film or an episode. It opens what the player asks for and passes chosen episodes on.
class VODPlayerViewController : public MoviePlayerViewController
{
    Q_OBJECT
public:
    using MoviePlayerViewController::MoviePlayerViewController;
    static void open(qint64 videoId);                   // over the tabs, unless a player is there

    qint64 videoID = 0;                                 // set before the page is shown; later by `updateVideoId`
    void updateVideoId(qint64 videoId);
    CommentViewController *commentView = nullptr;
    VODView *playerview() const { return static_cast<VODView *>(player.value()); }

    enum WebPage { Link, SkipADPurchase, OverlayLink, DownloadPurchase };
    void presentControllerWithUrlStr(const QString &url, WebPage type);

    void viewDidLoad() override;
    void viewDidAppear(bool animated) override;
    void viewWillDisappear(bool animated) override;

    void playerControlEvent(int event, const QString &info, bool external) override;
    bool hasNextVideoUrl() override { return commentView && commentView->getNextUrl(); }
    void CommentViewCallBackAnthology(const QVariantMap &episode) override;

private:
    void loadData();
    void leave() override;
    void cleanPage() override;
    void openOutside(const QString &url);
    void openPurchase(WebPage type);
    void closeWebView(bool isContinuePlayAD);
};
