#pragma once
#include "MoviePlayerView/Widgets/ControlView/FullScreenControlView.h"
#include "MoviePlayerView/Widgets/ControlView/PortraitControlView.h"
#include "MoviePlayerView/Widgets/VideoView/PlayerVideoView.h"

// A video view with one layer for portrait and one for full screen. Neither is on display before the first `setFullScreen`.
class TurningVideoView : public PlayerVideoView
{
    Q_OBJECT
public:
    ~TurningVideoView() override;
    PortraitControlView *portraitLayer() const { return m_portraitLayer; }
    FullScreenControlView *fullScreenLayer() const { return m_fullScreenLayer; }
    void setFullScreen(bool full);                      // not while players may not turn

    void initVideoView(const TrackPtr &track) override;
    void controlViewChoiceDefine(const std::shared_ptr<PhoneVideoSource> &source) override;
    void authResultButtonClickWithTag(int tag, const QString &alertMsg) override { buy(tag, alertMsg, -1); }
    bool takesPanFrom(const QPointF &location) const override;

protected:
    TurningVideoView(const QRectF &frame, const QRectF &landscape, QObject *parent);
    void setLayers(PortraitControlView *portrait, FullScreenControlView *fullScreen);
    virtual void layerWillShow(BaseControlView *) {}
    void buy(int tag, const QString &alertMsg, int entrance);

private:
    const QSizeF m_frame, m_landscape;
    PortraitControlView *m_portraitLayer = nullptr;
    FullScreenControlView *m_fullScreenLayer = nullptr;
};
