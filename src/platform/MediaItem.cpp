#include "platform/MediaItem.h"
#include "platform/Http.h"
#include "platform/PlaylistFetch.h"
#include "platform/Url.h"
#include <QCoreApplication>
#include <QFile>
#include <QLibrary>
#include <clocale>
#include <future>

using MakeMediaItem = MediaItem *(*)(const QUrl &, const QByteArray &address, MediaItem::Listener *);

static std::shared_ptr<void> fetchPlaylist(const QUrl &url, const PlaylistAnswer &answer)
{
    const auto queue = std::make_shared<HttpQueue>();
    const auto operation = std::make_shared<HttpOperation>(HttpRequest());
    operation->request.url = url;
    operation->request.maximumBody = 4'000'000;
    operation->success = [answer, wanted = std::weak_ptr(queue)](const auto &ended, const QByteArray &text) {
        if (!wanted.expired())
            answer(ended->response().url, text);
    };
    operation->failure = [tell = operation->success](const auto &ended, const Error &) { tell(ended, {}); };
    queue->add(operation);
    return queue;
}

static MakeMediaItem loadMediaPlugin(const QString &path)
{
    QLibrary plugin(path);
    const auto prepare = reinterpret_cast<void (*)(PlaylistClient)>(plugin.resolve("prepareMediaItems"));
    if (!prepare) {
        qWarning("no films: %s", qUtf8Printable(plugin.errorString()));
        return nullptr;
    }
    prepare({fetchPlaylist, urlFromText, addressToSend});
    return MakeMediaItem(plugin.resolve("makeMediaItem"));
}

static const std::shared_future<MakeMediaItem> &mediaPlugin()
{
    static const std::shared_future<MakeMediaItem> loading = [] {
        std::setlocale(LC_NUMERIC, "C");                // libmpv insists; Qt has a locale of its own
        return std::async(std::launch::async, loadMediaPlugin, QCoreApplication::applicationDirPath() + QStringLiteral("/libmpvmedia"));
    }();
    return loading;
}

static MediaItemPtr madeByPlugin(const QUrl &url, MediaItem::Listener *listener)
{
    const MakeMediaItem make = mediaPlugin().get();
    return MediaItemPtr(make ? make(url, url.isLocalFile() ? QFile::encodeName(url.toLocalFile()) : addressToSend(url), listener) : nullptr);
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
