#pragma once
#include "Mpv.h"
#include <QUrl>

// How a player is set up: that it decides nothing itself, and what it may reach from one file or web address.
Mpv::Options optionsOfEveryPlayer();
Mpv::Options optionsToPlay(const QUrl &url);
void loadOwnPlaylist(Mpv &mpv, const QByteArray &text, quint64 tag);       // whose addresses are all of the web
QByteArray proxyFor(const QString &scheme, const QString &host);           // by the rules of all our requests
