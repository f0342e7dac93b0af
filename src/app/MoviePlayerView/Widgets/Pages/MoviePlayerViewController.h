#pragma once
#include "MoviePlayerView/Widgets/Hosts/SourcePlayerView.h"
#include "MoviePlayerView/Widgets/Pages/CommentViewControllerDelegate.h"
#include "MoviePlayerView/Widgets/Pages/PageDrag.h"
#include "PlayerState/Holds.h"
#include "UIHelpper/Pages/PhoneCategoryViewController.h"
#include "UIHelpper/Pages/PhoneNavigationViewController.h"

// A page with a player at its top, or all over it in full screen, and a panel below. It slides web pages over both, and
// says whether the phone may turn.
class MoviePlayerViewController : public PhoneCategoryViewController, public VHPlayerViewDelegate,
                                  public CommentViewControllerDelegate
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(MoviePlayerViewController, VHPlayerView *, player)
    SHOWS(MoviePlayerViewController, QObject *, panel)
    SHOWS(MoviePlayerViewController, PageDrag *, pageDrag)          // the panel's
    SHOWS(MoviePlayerViewController, PhoneNavigationViewController *, presentController)    // a web page slid over this one
    SHOWS(MoviePlayerViewController, bool, isPresentControllerIn)
public:
    using PhoneCategoryViewController::PhoneCategoryViewController;
    ~MoviePlayerViewController() override;
    virtual void clickBack();

    void clean() override;                              // and it stands upright, whatever held it
    BaseViewController *frontPage() override;
    int supportedInterfaceOrientations() const override { return 1 << 1 | 1 << 3 | 1 << 4; }
    bool shouldAutorotate() const override;

    void playerControlEvent(int event, const QString &info, bool external) override;
    void CommentViewGestureBack() override { clickBack(); }

protected:
    // When the view has loaded. The page's number is that of its page views.
    void showPlayer(SourcePlayerView *host, const char *pageNumber);
    void showPanel(QObject *view, PageDrag *drag);
    virtual void cleanPage() {}                         // once, after the player has ended
    virtual void leave() { clickBack(); }               // the viewer wants to

    virtual void openOverlayLink(const QString &url);
    void slideIn(const QString &url, std::function<void()> done);   // nothing turns until it is closed
    void slideOut();
    SourcePlayerView *host() const { return static_cast<SourcePlayerView *>(player.value()); }
    bool m_isClean = false;

private:
    void goBack();
    Holds::Hold m_hold;                                 // of the web page slid over this one
    const char *m_pageNumber = nullptr;
};
