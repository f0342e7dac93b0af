#pragma once
#include "MoviePlayerView/Widgets/PlayerFrames.h"
#include "MoviePlayerView/Widgets/VideoView/TurningVideoView.h"
#include "UIHelpper/Input/TextInputField.h"

// The picture of something live. It has no time and no pause.
class LiveVideoView : public TurningVideoView
{
    Q_OBJECT
public:
    virtual void addShareButton();
    void removeShareButton();
    void initVideoView(const TrackPtr &track) override;
    void touchBegins() override { TextInputField::endEditing(); }   // the bars go when they would have gone
protected:
    LiveVideoView(const QRectF &frame, const QRectF &landscape, QObject *parent);
};
