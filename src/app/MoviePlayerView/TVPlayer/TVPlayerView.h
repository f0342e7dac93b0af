#pragma once
#include "MoviePlayerView/TVPlayer/TVControlView.h"
#include "MoviePlayerView/Widgets/VideoView/PlayerVideoView.h"

using TVPlayerViewDelegate = VideoViewDelegate;

// The picture of a television channel with its one layer.
class TVPlayerView : public PlayerVideoView
{
    Q_OBJECT
public:
    explicit TVPlayerView(QObject *parent = nullptr);
    void showFailure(const QString &message, std::function<void()> retry);      // nothing loads any more

    void initVideoView(const TrackPtr &track) override;
    void freshPlayerState(int oldState, int newState) override;
    void controlViewClickButton(int tag) override;
    bool takesPanFrom(const QPointF &) const override;
    void SingleTouch() override;
    bool isSwipeTap() const override { return true; }

private:
    TVControlView *const m_layer = new TVControlView(this);
    bool mayHideControls() const override { return !m_isBack; }
    bool m_isBack = false;                              // the viewer is leaving: the picture stays as it is
};
