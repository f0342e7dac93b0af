#pragma once
#include "MainView/BackgroundRequest.h"
#include "MainView/TabsViewController.h"

// The application's first page: the tabs, and over them at most one player page.
class MainViewController : public PageStack
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit MainViewController(QObject *parent = nullptr);
    static MainViewController *singleton();             // made when first asked for; goes with the window's pages

    void presentMoviePlayer(BaseViewController *player);        // 0.2 s; a second player is refused and deleted
    void dissmissMoviePlayer(BaseViewController *player);       // then "DissmissMoviePlayer"
    void clearForNewPlayer();                           // at once: panels, what is presented, a player page, the launch screen
    BaseViewController *playerPage() const { return viewControllers().value(1); }
    BaseViewController *topViewController() const { return playerPage() ? playerPage() : m_launchScreen; }     // or none

    void showLaunchScreen(BaseViewController *screen);  // over everything, while the home page loads under it
    void removeLaunchScreen();                          // then "loadFinish"

    BaseViewController *frontPresenter();               // who can present a page now: this, or the last one presented

    PhoneNavigationViewController *contentController() const { return m_tabs->contentController(); }
    int currentIndex() const { return m_tabs->currentIndex(); }
    bool isCurrent(const Ways::MakePage &tab) const { return currentIndex() == tabBar()->indexOf(tab); }
    void setCurrentIndex(int index) { m_tabs->setCurrentIndex(index); }

    MainTabBar *tabBar() const { return m_tabs->tabBar; }
    void hideTabBar(bool animated) { tabBar()->setHidden(true, animated); }
    void showTabBar(bool animated) { tabBar()->setHidden(false, animated); }
    bool isHideTabBar() const { return tabBar()->isHidden; }
    void addRedViewAtIndex(int index);                  // until the tab is chosen

    bool loadAdFinish = false;                          // nothing covers the pages any more: carousels may move

    using Completion = RecordSync::Completion;
    void restartUserSynchronizePlayRecord(Completion completion) { background.playRecords.restart(std::move(completion)); }
    void restartUserSynchronizeFavorite(Completion completion) { background.favorites.restart(std::move(completion)); }
    BackgroundRequest background;

    void viewDidLoad() override { background.start(); }
    int movementDuration() const override { return 200; }
protected:
    Place covered() const override { return InPlace; }
private:
    TabsViewController *const m_tabs = new TabsViewController;
    BaseViewController *m_launchScreen = nullptr;
};
