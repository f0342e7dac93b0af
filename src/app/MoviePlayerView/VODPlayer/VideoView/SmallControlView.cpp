#include "MoviePlayerView/VODPlayer/VideoView/SmallControlView.h"
#include "MoviePlayerView/VODPlayer/Casting/DLNAChoiceView.h"

void SmallControlView::makeRoomForPanel()
{
    isPanelUnderCast = DLNAManager::sharedManager().isDLNAIng();
    PortraitControlView::makeRoomForPanel();
}

void SmallControlView::ControlLayerShowMode(int mode)
{
    PortraitControlView::ControlLayerShowMode(mode);
    if (mode == FirstLoad)
        removeInteractiveWebview();
}

void SmallControlView::showInteractiveWebview()
{
    if (!interTips || !interTips->currentTipsInfo())
        return;
    removeInteractiveWebview();
    m_activityWebview = new ActivityWebView;
    m_activityWebview->startLoadWithUrl(text(interTips->currentTipsInfo()->pUrl));
}

void SmallControlView::removeInteractiveWebview()
{
    if (const auto sheet = std::exchange(m_activityWebview, nullptr))
        sheet->clickBack();
}

DLNAChoiceView *SmallControlView::showDLNAChoiceView()
{
    setControlViewHide(true, Fade);
    auto *chooser = new DLNAChoiceView;
    chooser->slideOver();
    return chooser;
}

QString SmallControlView::deviceName() const
{
    const QString name = BaseControlView::deviceName();
    return name.size() > 20 ? name.left(19) + "..." : name;
}

#include "moc_SmallControlView.cpp"
