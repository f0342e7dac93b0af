#pragma once
#include "MoviePlayerView/Widgets/ControlView/BaseControlView.h"
#include "MoviePlayerView/Widgets/Panels/ErrorTipsView.h"
#include "MoviePlayerView/Widgets/Panels/VideoAuthResultView.h"

// The controls of a player in portrait, and the panels that take the picture's place when nothing can be played.
class PortraitControlView : public BaseControlView
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(PortraitControlView, VideoAuthResultView *, authResultView)
    SHOWS(PortraitControlView, ErrorTipsView *, errorView)
public:
    explicit PortraitControlView(QObject *parent = nullptr);

    // Only the codes named in the .cpp look different; `completion` gets an ErrorTipsView::Tag.
    void showError(int code, const QString &message, std::function<void(int tag)> completion);
    void showAuthentication(int errorCode, const QString &errorMsg, const QString &additionalInfo,
                            const QList<std::shared_ptr<AuthFailedButtonData>> &middleButton,
                            const VideoAuthResultView::Button &bottomButton, qint64 videoId);
    bool hasPanel() const { return authResultView || errorView; }

    void ControlLayerShowMode(int mode) override;
    void setControlViewHide(bool hide, int style) override;
    bool canRespondToTouchEvents() const override { return !hasPanel() && BaseControlView::canRespondToTouchEvents(); }
protected:
    virtual void makeRoomForPanel();
    virtual bool offersFeedbackWithoutNetwork() const { return true; }
};
