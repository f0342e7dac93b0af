#include "MoviePlayerView/VODPlayer/VideoView/SmallControlView.h"

void SmallControlView::makeRoomForPanel()
{
    isPanelUnderCast = DLNAManager::sharedManager().isDLNAIng();
    PortraitControlView::makeRoomForPanel();
}

QString SmallControlView::deviceName() const
{
    const QString name = BaseControlView::deviceName();
    return name.size() > 20 ? name.left(19) + "..." : name;
}

#include "moc_SmallControlView.cpp"
