#include "MainView/EmptyPages.h"
#include "MainView/MainViewController.h"
#include "MainView/PlaceholderViewController.h"
#include "UIHelpper/Ways.h"

static void openPlayer(const QString &title, const QString &detail)
{
    auto *player = new PlaceholderViewController(title, detail);
    player->leave = [player] { MainViewController::singleton()->dissmissMoviePlayer(player); };
    MainViewController::singleton()->presentMoviePlayer(player);
}

void fillWaysWithEmptyPages()
{
    Ways::openVideo = [](qint64 videoId) { openPlayer("视频", QStringLiteral("视频 %1 还不能播放").arg(videoId)); };
}
