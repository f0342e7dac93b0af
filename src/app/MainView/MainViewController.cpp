#include "MainView/MainViewController.h"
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

void MainViewController::viewDidLoad()
{
    loadAdFinish = true;
    background.start();
}

void MainViewController::presentMoviePlayer(BaseViewController *player)
{
    if (!topViewController())
        add(player, true);
    else if (player != topViewController())
        player->deleteLater();
}

void MainViewController::dissmissMoviePlayer(BaseViewController *player)
{
    if (player && player == topViewController())
        removeFrom(player, true, [] { NotificationCenter::post(QStringLiteral("DissmissMoviePlayer")); });
}

void MainViewController::clearForNewPlayer()
{
    if (presentedViewController())
        dismissViewController(false);
    if (BaseViewController *player = topViewController()) {
        player->clean();
        removeFrom(player, false);
    }
}

void MainViewController::addRedViewAtIndex(int index)
{
    TabBarItem *item = tabBar()->item(index);
    if (item && index != currentIndex())
        item->hasRedView = true;
}

#include "moc_MainViewController.cpp"
