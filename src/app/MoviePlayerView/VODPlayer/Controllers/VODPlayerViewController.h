#pragma once
#include "MoviePlayerView/VODPlayer/Controllers/CommentViewController.h"
#include "MoviePlayerView/VODPlayer/VODView/VODView.h"
#include "UIHelpper/Pages/PhoneCategoryViewController.h"
#include "UIHelpper/Pages/PhoneNavigationViewController.h"

// The page of a film or an episode: the player at its top, or all over it in full screen, and the panel below. It opens
// what the player asks for, passes chosen episodes on, and says whether the phone may turn.
class VODPlayerViewController : public PhoneCategoryViewController, public VHPlayerViewDelegate,
                                public CommentViewControllerDelegate, public IAPResultDelegate
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(VODPlayerViewController, VHPlayerView *, player)
    SHOWS(VODPlayerViewController, CommentViewController *, commentView)
    SHOWS(VODPlayerViewController, PhoneNavigationViewController *, presentController)      // a web page slid over this one
    SHOWS(VODPlayerViewController, bool, isPresentControllerIn)
public:
    using PhoneCategoryViewController::PhoneCategoryViewController;
    ~VODPlayerViewController() override;
    static void open(qint64 videoId);                   // over the tabs, unless a player is there

    qint64 videoID = 0;                                 // set before the page is shown; later by `updateVideoId`
    void updateVideoId(qint64 videoId);
    void clickBack();
    VODView *playerview() const { return static_cast<VODView *>(player.value()); }

    enum WebPage { Link, SkipADPurchase, OverlayLink, DownloadPurchase };
    void presentControllerWithUrlStr(const QString &url, WebPage type);

    void viewDidLoad() override;
    void viewDidAppear(bool animated) override;
    void viewWillDisappear(bool animated) override;
    void clean() override;
    BaseViewController *frontPage() override;
    int supportedInterfaceOrientations() const override { return 1 << 1 | 1 << 3 | 1 << 4; }
    bool shouldAutorotate() const override;

    void playerControlEvent(int event, const QString &info, bool external) override;
    bool hasNextVideoUrl() override { return commentView && commentView->getNextUrl(); }
    void CommentViewCallBackAnthology(const QVariantMap &episode) override;
    void CommentViewGestureBack() override { clickBack(); }
    void iapSuccess() override { loadData(); }
    void iapFailed() override;

private:
    void loadData();
    void leave();
    void goBack();
    void openOutside(const QString &url);
    void openPurchase(WebPage type);
    void slideIn(const QString &url, std::function<void()> done);
    void slideOut();
    void closeWebView(bool isContinuePlayAD);
    void closeVideoPlusView();
    After m_loading{this};
    bool m_isClean = false;
};
