#pragma once
#include "MoviePlayerView/Widgets/ControlView/BaseControlView.h"

// The controls over a downloaded video. They come and go at once, and their lock is the application's while they are there.
class OfflineControlView : public BaseControlView
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(OfflineControlView, bool, isLocked)
public:
    explicit OfflineControlView(QObject *parent = nullptr);
    ~OfflineControlView() override;
    void setControlViewHide(bool hide, int style) override;
    Q_INVOKABLE void lockButton();
};
