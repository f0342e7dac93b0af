#pragma once
#include "MoviePlayerView/Widgets/ControlView/BaseControlView.h"
#include "MoviePlayerView/Widgets/Panels/ErrorTipsView.h"
#include "MoviePlayerView/Widgets/Panels/VideoAuthResultView.h"

// The controls of a film in portrait, and the panels that take its place when it can't be played.
class SmallControlView : public BaseControlView
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(SmallControlView, VideoAuthResultView *, authResultView)
    SHOWS(SmallControlView, ErrorTipsView *, errorView)
    SHOWS(SmallControlView, bool, isPanelUnderCast)     // a renderer still plays: its panel stays in front
public:
    explicit SmallControlView(QObject *parent = nullptr);

    // Only the codes named in the .cpp look different; `completion` gets an ErrorTipsView::Tag.
    void showError(int code, const QString &message, std::function<void(int tag)> completion);
    void showAuthentication(int errorCode, const QString &errorMsg, const QString &additionalInfo,
                            const QList<std::shared_ptr<AuthFailedButtonData>> &middleButton,
                            const VideoAuthResultView::Button &bottomButton, qint64 videoId);

    void ControlLayerShowMode(int mode) override;
    void setControlViewHide(bool hide, int style) override;
    bool canRespondToTouchEvents() const override;
protected:
    QString deviceName() const override;
private:
    void makeRoomForPanel();
};
