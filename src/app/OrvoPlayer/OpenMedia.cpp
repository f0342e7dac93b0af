/*
 * Opens an item through `mediaMaker()`, sets it to the phone's volume and, if there is a layer,
 * links the two: pictures go from the item to the layer, the size in pixels from the layer to the
 * item.
 */
#include "OrvoPlayer/OpenMedia.h"
#include "OrvoPlayer/KXVideoPlayerLayerView.h"
#include "platform/Surroundings.h"
#include <QPointer>

MediaItemPtr openMedia(const Url &url, MediaItem::Listener *listener, KXVideoPlayerLayerView *layer)
{
    MediaItemPtr item = mediaMaker()(url, listener);
    if (!item)
        return item;
    Surroundings &phone = Surroundings::phone();
    item->setVolume(phone.volume());
    QObject::connect(&phone, &Surroundings::volumeChanged, item.get(),
                     [item = item.get(), &phone] { item->setVolume(phone.volume()); });
    if (layer) {
        // Clears what the layer still shows of the item before.
        layer->showPicture({});
        // This is a plain callback, not a connection, so nothing removes it when the layer goes;
        // the QPointer then turns null and the picture is dropped.
        item->showPicture = [layer = QPointer(layer)](const Picture &picture) {
            if (layer)
                layer->showPicture(picture);
        };
        item->setPictureArea(layer->pixelSize());
        // Ends with either object, so both raw pointers hold for as long as it can be called.
        QObject::connect(layer, &KXVideoPlayerLayerView::pixelSizeChanged, item.get(),
                         [item = item.get(), layer] { item->setPictureArea(layer->pixelSize()); });
    }
    return item;
}
