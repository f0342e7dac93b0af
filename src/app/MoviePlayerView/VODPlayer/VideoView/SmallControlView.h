#pragma once
#include "MoviePlayerView/Widgets/ControlView/PortraitControlView.h"
#include "WebPages/Pages/ActivityWebView.h"

class DLNAChoiceView;

// The controls of a film in portrait.
class SmallControlView : public PortraitControlView
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(SmallControlView, bool, isPanelUnderCast)     // a renderer still plays: its panel stays in front
public:
    using PortraitControlView::PortraitControlView;
    ~SmallControlView() override { removeInteractiveWebview(); }
    void ControlLayerShowMode(int mode) override;
    void showInteractiveWebview() override;
    void removeInteractiveWebview();
    DLNAChoiceView *showDLNAChoiceView();
protected:
    void makeRoomForPanel() override;
    bool offersFeedbackWithoutNetwork() const override { return false; }
    QString deviceName() const override;
private:
    QPointer<ActivityWebView> m_activityWebview;
};
