#include "MainView/MainViewController.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "UIHelpper/Pages/ModalStack.h"
#include "platform/NotificationCenter.h"
#include <QPointer>

static QPointer<MainViewController> shared;

MainViewController::MainViewController(QObject *parent) : PageStack(parent) { add(m_tabs, false); }

MainViewController *MainViewController::singleton()
{
    if (!shared)
        shared = new MainViewController;
    return shared;
}

void MainViewController::showLaunchScreen(BaseViewController *screen)
{
    m_launchScreen = screen;
    m_tabs->isUnderLaunchScreen = true;
    screen->beginAppearance(true, false);
    KeyWindow::shared().addSubview(screen);
    screen->endAppearance();
}

void MainViewController::removeLaunchScreen()
{
    BaseViewController *screen = std::exchange(m_launchScreen, nullptr);
    if (!screen)
        return;
    screen->beginAppearance(false, false);
    screen->endAppearance();
    KeyWindow::shared().removeSubview(screen);
    m_tabs->isUnderLaunchScreen = false;
    loadAdFinish = true;
    NotificationCenter::post(QStringLiteral("loadFinish"));
}

void MainViewController::presentMoviePlayer(BaseViewController *player)
{
    if (!playerPage())
        add(player, true);
    else if (player != playerPage())
        player->deleteLater();
}

void MainViewController::dissmissMoviePlayer(BaseViewController *player)
{
    if (player && player == playerPage())
        removeFrom(player, true, [] { NotificationCenter::post(QStringLiteral("DissmissMoviePlayer")); });
}

void MainViewController::clearForNewPlayer()
{
    if (m_launchScreen)
        m_launchScreen->clean();
    KeyWindow::shared().clearForNewPage();
    if (presentedViewController())
        dismissViewController(false);
    if (BaseViewController *player = playerPage()) {
        player->clean();
        removeFrom(player, false);
    }
    KeyWindow::shared().declineQuestions();             // the player has taken its own back
}

BaseViewController *MainViewController::frontPresenter()
{
    BaseViewController *page = this;
    while (page->presentedViewController())
        page = page->presentedViewController();
    return page;
}

void MainViewController::addRedViewAtIndex(int index)
{
    TabBarItem *item = tabBar()->item(index);
    if (item && index != currentIndex())
        item->hasRedView = true;
}

#include "moc_MainViewController.cpp"
