#pragma once
#include <QUrl>
#include <functional>
#include <memory>

// The films' module links nothing of ours, so the application lends it its HTTP client. The answer comes once, in a later
// turn, with the address behind all redirects and no text after a failure. Dropping the result calls it off.
using PlaylistAnswer = std::function<void(const QUrl &from, const QByteArray &text)>;
struct PlaylistClient
{
    std::shared_ptr<void> (*fetch)(const QUrl &url, const PlaylistAnswer &answer);
    QUrl (*urlFromText)(const QString &text, const QUrl &base);         // these two: platform/Url.h
    QByteArray (*addressToSend)(const QUrl &url);
};
