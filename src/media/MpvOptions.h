#pragma once
#include "Mpv.h"

// How a player is set up: that it decides nothing itself, and what it may reach from one address.
Mpv::Options optionsOfEveryPlayer();
Mpv::Options optionsToPlay(const QByteArray &address);
