#pragma once
#include "MoviePlayerView/OfflinePlayer/OfflineControlView.h"
#include "MoviePlayerView/Widgets/VideoView/PlayerVideoView.h"

using OfflinePlayerViewDelegate = VideoViewDelegate;

// The picture of a downloaded video under its one layer. A file never waits for the network, so nothing shows loading.
class OfflinePlayerView : public PlayerVideoView
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit OfflinePlayerView(QObject *parent = nullptr);
    OfflineControlView *const layer = new OfflineControlView(this);
    double loadingTime = 0, currentTime = 0;            // seconds

    // The player's calls.
    void initVideoView(const TrackPtr &track) override;
    void freshPlayerState(int oldState, int newState) override;
    void durationDidLoad(const Notification &notification) override;

    // The viewer's fingers.
    void controlViewClickButton(int tag) override;
    bool takesPanFrom(const QPointF &) const override { return duration >= 1 && !layer->isLocked; }
    bool touchEnds(bool wasSeekPan) override;
    void touchIsCancelled() override;
    void sliderCancelled() override { touchIsCancelled(); }
    Seekable seekable() const override { return {layer, duration}; }
    void seekPanMoves(double) override { m_isPlaying = false; }
    void doubleTap() override;

protected:
    bool mayHideControls() const override { return true; }

private:
    TrackPtr m_track;
};
