#pragma once
#include "platform/FilmSource.h"
#include "platform/Url.h"
#include <memory>

// A film's way through the local server: our own HTTP client fetches all of it, tries again what was lost, and knows
// exactly what can't be had. None when there is no such server.
std::unique_ptr<FilmSource> openFilmDoor(const Url &url);
