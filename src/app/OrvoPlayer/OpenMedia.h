#pragma once
#include "platform/MediaItem.h"

// An item that is as loud as the phone and drawn into a picture layer. An address from outside has gone through
// `webAddress`: a file is only ever named by the program itself.
class KXVideoPlayerLayerView;
MediaItemPtr openMedia(const Url &url, MediaItem::Listener *listener, KXVideoPlayerLayerView *layer);
