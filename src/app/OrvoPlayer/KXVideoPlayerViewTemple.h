#pragma once
#include "OrvoPlayer/KXVideoPlayerLayerView.h"
#include "OrvoPlayer/KXVideoPlayerTrack.h"
#include "platform/NotificationCenter.h"
#include <QPointer>

// Posted by a content player about once a second while it plays.
inline const QString durationDidLoadNotification = QStringLiteral("KXNotifyVideoPlayerDurationDidLoad");

// The base of all views that a content player plays in. The player calls the hooks.
class KXVideoPlayerViewTemple : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    OWNS(KXVideoPlayerLayerView, playerLayerView)
    SHOWS(KXVideoPlayerViewTemple, bool, isControlsEnabled)
    SHOWS(KXVideoPlayerViewTemple, bool, isControlsHidden)
public:
    explicit KXVideoPlayerViewTemple(QObject *parent = nullptr);

    virtual void initLoadingView() {}                               // the host loads something new
    virtual void initVideoView(const TrackPtr & /*track*/) {}       // the player starts a track
    virtual void freshPlayerState(int /*oldState*/, int /*newState*/) {}
    // "duration", "loadingTime" (buffered up to) and "scrubberValue" in seconds, "hasNextVideo", "hasPreviousVideo".
    virtual void durationDidLoad(const Notification &) {}
    virtual void hideControlsIfNecessary() {}                       // after it

    qint64 controlHideCountdown = 0;
};
