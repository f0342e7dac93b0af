#pragma once
#include <QUrl>
#include <functional>
#include <memory>

// The films' module links nothing of ours, so the application lends it its HTTP client. The answer comes once, in a later
// turn, with the address behind all redirects and no text after a failure. Dropping the result calls it off.
using PlaylistAnswer = std::function<void(const QUrl &from, const QByteArray &text)>;
using FetchPlaylist = std::shared_ptr<void> (*)(const QUrl &url, const PlaylistAnswer &answer);
