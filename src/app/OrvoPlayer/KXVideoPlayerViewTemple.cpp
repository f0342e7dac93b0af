/*
 * Passes a posted duration notification on to the view's own hook, but only when the object it
 * carries is a player whose view is this one.
 */
#include "OrvoPlayer/KXVideoPlayerViewTemple.h"
#include "OrvoPlayer/KXVideoPlayer.h"

KXVideoPlayerViewTemple::KXVideoPlayerViewTemple(QObject *parent) : QObject(parent)
{
    // The cast gives null for an object of another type, which is then ignored.
    NotificationCenter::observe(this, durationDidLoadNotification, [this](const Notification &notification) {
        const auto *player = qobject_cast<KXVideoPlayer *>(notification.object.value<QObject *>());
        if (player && player->videoView() == this)      // a page that leaves may still have one, too
            durationDidLoad(notification);
    });
}

#include "moc_KXVideoPlayerViewTemple.cpp"
