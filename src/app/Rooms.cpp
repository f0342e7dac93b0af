#include "Rooms.h"
#include "BrowsingPages/RecommendViewController.h"
#include "MainView/AppDelegate.h"
#include "MainView/EmptyPages.h"
#include "MainView/MainViewController.h"
#include "OrvoPlayer/OrvoPlayer.h"
#include "OrvoPlayer/TrialPlayerViewController.h"
#include "UIHelpper/TopFloatView.h"
#include "UIHelpper/Ways.h"

static void connectPlayer()
{
    AppDelegate::shared()->launch["player"] = [] { OrvoPlayer::shareInstance(); };
    AppDelegate::shared()->terminate["player"] = [] { OrvoPlayer::shareInstance().removeUnlistedFiles(); };
    Ways::openVideo = [](qint64 videoId) {
        auto *player = new TrialPlayerViewController(videoId);
        player->leave = [player] { MainViewController::singleton()->dissmissMoviePlayer(player); };
        MainViewController::singleton()->presentMoviePlayer(player);
    };
}

static void connectBrowsingPages()
{
    Ways::homeTab = [] { return new RecommendViewController; };
    TopFloatView::isHomeTabCurrent = [] { return MainViewController::singleton()->currentIndex() == 0; };
}

void connectRooms()
{
    fillWaysWithEmptyPages();
    connectPlayer();
    connectBrowsingPages();
}
