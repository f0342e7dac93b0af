#include "platform/MediaItem.h"
#include "platform/FilmDoor.h"
#include <QCoreApplication>
#include <QFile>
#include <QLibrary>
#include <clocale>
#include <future>

using MakeMediaItem = MediaItem *(*)(const QByteArray &address, FilmSource *, MediaItem::Listener *);

static MakeMediaItem loadMediaPlugin(const QString &path)
{
    QLibrary plugin(path);
    const auto make = MakeMediaItem(plugin.resolve("makeMediaItem"));
    if (!make)
        qWarning("no films: %s", qUtf8Printable(plugin.errorString()));
    return make;
}

static const std::shared_future<MakeMediaItem> &mediaPlugin()
{
    static const std::shared_future<MakeMediaItem> loading = [] {
        std::setlocale(LC_NUMERIC, "C");                // libmpv insists; Qt has a locale of its own
        return std::async(std::launch::async, loadMediaPlugin, QCoreApplication::applicationDirPath() + QStringLiteral("/libmpvmedia"));
    }();
    return loading;
}

static MediaItemPtr madeByPlugin(const Url &url, MediaItem::Listener *listener)
{
    std::unique_ptr<FilmSource> source = url.isLocalFile() ? nullptr : openFilmDoor(url);       // which begins at once
    const MakeMediaItem make = mediaPlugin().get();
    if (!make || !(source || url.isLocalFile()))
        return nullptr;
    const QByteArray address = source ? source->address() : QFile::encodeName(url.toLocalFile());
    return MediaItemPtr(make(address, source.release(), listener));
}

MediaMaker &mediaMaker()
{
    static MediaMaker maker = madeByPlugin;
    return maker;
}

void prepareMedia()
{
    if (mediaMaker().target<decltype(&madeByPlugin)>())
        mediaPlugin();
}
