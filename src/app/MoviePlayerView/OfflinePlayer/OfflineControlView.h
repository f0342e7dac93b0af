#pragma once
#include "MoviePlayerView/Widgets/ControlView/BaseControlView.h"

// The controls over a downloaded video. They come and go at once, and their lock is the application's.
class OfflineControlView : public BaseControlView
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(OfflineControlView, bool, isLocked)
public:
    explicit OfflineControlView(QObject *parent = nullptr);
    void setControlViewHide(bool hide, int style) override;
    Q_INVOKABLE void lockButton();
};
