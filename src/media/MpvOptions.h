#pragma once
#include "Mpv.h"
#include <QUrl>

// How a player is set up for one file or web address: what it may reach from there, and that it decides nothing itself.
Mpv::Options optionsToPlay(const QUrl &url);
void loadOwnPlaylist(Mpv &mpv, const QByteArray &text, quint64 tag);       // whose addresses are all of the web
bool isOnThisMachine(const QUrl &url);                  // which is never reached through a proxy
