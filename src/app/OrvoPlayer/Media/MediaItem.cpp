/*
 * Creates media items through a replaceable maker, by default a plugin library beside the program.
 * Each new item gets the phone's volume and, when there is a layer, that layer's video sink, and
 * follows later changes of both. Without a maker function in the plugin the result is a null item,
 * which callers have to expect.
 */
#include "OrvoPlayer/Media/MediaItem.h"
#include "OrvoPlayer/KXVideoPlayerLayerView.h"
#include "platform/Surroundings.h"
#include <QCoreApplication>
#include <QLibrary>

static MediaItemPtr madeByPlugin(const QUrl &url, MediaItem::Listener *listener)
{
    using Make = MediaItem *(*)(const QUrl &, MediaItem::Listener *);
    // Looked up once for the whole run: a failure is kept too, so later calls give null without
    // another try or warning. The function stays valid after `plugin` is gone, since destroying a
    // QLibrary doesn't unload it.
    static const auto make = [] {
        QLibrary plugin(QCoreApplication::applicationDirPath() + QStringLiteral("/libqtmedia"));
        const auto make = Make(plugin.resolve("makeMediaItem"));
        if (!make)
            qWarning("no films: %s", qUtf8Printable(plugin.errorString()));
        return make;
    }();
    return MediaItemPtr(make ? make(url, listener) : nullptr);
}

MediaMaker &mediaMaker()
{
    // Handed out by reference, so assigning to it changes what later openings use.
    static MediaMaker maker = madeByPlugin;
    return maker;
}

MediaItemPtr openMedia(const QUrl &url, MediaItem::Listener *listener, KXVideoPlayerLayerView *layer)
{
    if (layer)
        layer->isPrepared = true;
    MediaItemPtr item = mediaMaker()(url, listener);
    if (!item)
        return item;
    Surroundings &phone = Surroundings::phone();
    item->setVolume(phone.volume());
    // The item is the context of the connection, which therefore ends with it, and the raw pointer
    // in the lambda is never used afterwards.
    QObject::connect(&phone, &Surroundings::volumeChanged, item.get(),
                     [item = item.get(), &phone] { item->setVolume(phone.volume()); });
    if (layer) {
        item->setVideoSink(layer->videoSink());
        QObject::connect(layer, &KXVideoPlayerLayerView::videoSinkChanged, item.get(),
                         [item = item.get(), layer] { item->setVideoSink(layer->videoSink()); });
    }
    return item;
}
