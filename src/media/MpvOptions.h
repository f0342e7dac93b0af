#pragma once
#include "Mpv.h"
#include <QUrl>

// How a player is set up for one file or web address: what it may reach from there, and that it decides nothing itself.
Mpv::Options optionsToPlay(const QUrl &url);
