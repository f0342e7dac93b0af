#include "MoviePlayerView/Widgets/Pages/MoviePlayerViewController.h"
#include "BaseKit/Addresses.h"
#include "MainView/MainViewController.h"
#include "MoviePlayerView/Widgets/Panels/SlideChoiceView.h"
#include "PlayerState/OrvoPlayerUtils.h"
#include "StatisticsModel/OrvoStatisticsConn.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "UIHelpper/Ways.h"
#include "platform/RunLoop.h"

static OrvoPlayerUtils &sharedPlayerFlags() { return OrvoPlayerUtils::shareInstance(); }

MoviePlayerViewController::~MoviePlayerViewController()
{
    if (m_pageNumber)                                   // it was shown
        OrvoStatisticsConn::comeBackFromPage(m_pageNumber);
}

void MoviePlayerViewController::showPlayer(SourcePlayerView *host, const char *pageNumber)
{
    m_pageNumber = pageNumber;
    host->delegate = this;
    host->turningView()->initLoadingView();             // the page slides in with it
    player = host;
    setBackButton([this] { goBack(); });                // the controls draw it; a key taps it, too
}

void MoviePlayerViewController::showPanel(QObject *view, PageDrag *drag)
{
    panel = view;
    pageDrag = drag;
    connect(drag, &PageDrag::pageXChanged, this, [this, drag] {
        if (drag->pageX > 0)
            isAside = true;
        else
            DelayedCalls::after(0.2, drag, [this, drag] { isAside = drag->pageX > 0; });
    });
}

bool MoviePlayerViewController::shouldAutorotate() const
{
    return (player && player->isTurning) || sharedPlayerFlags().mayTurn();
}

void MoviePlayerViewController::playerControlEvent(int event, const QString &info, bool)
{
    if (event == VHPlayerView::Leave || event == VHPlayerView::LeaveToo)
        leave();
    else if (event == VHPlayerView::OpenOverlayLink || event == VHPlayerView::OpenPlayError)
        openOverlayLink(info);
}

// Leaving

BaseViewController *MoviePlayerViewController::frontPage() { return isPresentControllerIn ? presentController->frontPage() : this; }

void MoviePlayerViewController::goBack()
{
    if (m_isClean)
        return;
    if (!player->isFullScreen)
        return leave();
    host()->releaseLockedFullScreen();                  // the lock is against fingers, not against keys
    const QList<QObject *> sheets = host()->turningView()->fullScreenLayer()->sheets.views();
    if (sheets.isEmpty())
        host()->controlEvent(PlayerVideoView::LeaveFullScreen);
    else
        static_cast<SlideChoiceView *>(sheets.last())->slideAway();
}

void MoviePlayerViewController::clickBack()
{
    clean();
    MainViewController::singleton()->dissmissMoviePlayer(this);
}

void MoviePlayerViewController::clean()
{
    if (!player || std::exchange(m_isClean, true))
        return;
    host()->exitClear();
    cleanPage();
    isPresentControllerIn = false;
    presentController = nullptr;
    for (BaseViewController *child : QList(childViewControllers())) {
        child->removeFromParentViewController();
        if (child == panel)
            child->setParent(this);                     // it goes out of sight with the page
        else
            child->deleteLater();
    }

    OrvoPlayerUtils &flags = sharedPlayerFlags();
    m_hold.reset();
    flags.isLockedByViewer = false;
    flags.isEnablePlay = true;
    if (host()->lastOrientation != VHPlayerView::Portrait)
        host()->standUpright();
    flags.isEnablePlay = false;
}

// Web pages

void MoviePlayerViewController::openOverlayLink(const QString &url)
{
    if (presentController)
        return;
    if (!webAddress(url).isEmpty())
        slideIn(url, [this] { slideOut(); });
}

void MoviePlayerViewController::slideIn(const QString &url, std::function<void()> done)
{
    BaseViewController *page = Ways::makeWebPage(url, {}, {});
    page->setCloseButton([this, done = std::move(done)] {
        if (!isPresentControllerIn)                     // on its way out
            return;
        m_hold.reset();                                 // it may play again
        done();
    });
    auto *pages = new PhoneNavigationViewController(page);
    addChildViewController(pages);
    m_hold = OrvoPlayerUtils::players().hold(Holds::PageOver);
    presentController = pages;
    isPresentControllerIn = true;
    KeyWindow::shared().panelChanged();
}

void MoviePlayerViewController::slideOut()
{
    isPresentControllerIn = false;
    KeyWindow::shared().panelChanged();
    DelayedCalls::after(0.3, this, [this] {
        if (!presentController)
            return;
        presentController->removeFromParentViewController();
        replaceView<decltype(presentController), PhoneNavigationViewController>(presentController, nullptr);
    });
}

#include "moc_MoviePlayerViewController.cpp"
