#pragma once
#include "MainView/MainViewController.h"
#include "UIHelpper/Ways.h"

// For tests of one room: the players of the others are pages with nothing but a title and a way back.
inline void fillWaysWithPlainPages()
{
    static const auto open = [](const QString &title) {
        auto *player = new BaseViewController;
        player->insertCustomNavigationBar();
        player->setNavigationBarTitle(title);
        player->setBackButton([player] { MainViewController::singleton()->dissmissMoviePlayer(player); });
        MainViewController::singleton()->presentMoviePlayer(player);
    };
    Ways::openVideo = [](qint64 videoId) { open(QStringLiteral("视频 %1").arg(videoId)); };
}
