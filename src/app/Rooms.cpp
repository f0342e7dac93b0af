#include "Rooms.h"
#include "MainView/AppDelegate.h"
#include "MainView/EmptyPages.h"
#include "MainView/MainViewController.h"
#include "OrvoPlayer/OrvoPlayer.h"
#include "OrvoPlayer/TrialPlayerViewController.h"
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

void connectRooms()
{
    fillWaysWithEmptyPages();
    connectPlayer();
}
