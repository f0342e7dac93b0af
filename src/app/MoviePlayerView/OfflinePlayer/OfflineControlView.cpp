#include "MoviePlayerView/OfflinePlayer/OfflineControlView.h"
#include "ServiceApi/ApplicationConfig.h"

OfflineControlView::OfflineControlView(QObject *parent) : BaseControlView(parent)
{
    OfflineControlView::setControlViewHide(false, AtOnce);
}

OfflineControlView::~OfflineControlView() { ApplicationConfig::singleton().isLock = false; }

void OfflineControlView::setControlViewHide(bool hide, int)
{
    BaseControlView::setControlViewHide(hide, AtOnce);
    isLocked = ApplicationConfig::singleton().isLock.load();
    isControlViewHidden = hide || isLocked;
    isNavViewHidden = hide || isLocked;
}

void OfflineControlView::lockButton()
{
    ApplicationConfig::singleton().isLock = !ApplicationConfig::singleton().isLock;
    setControlViewHide(false, AtOnce);
}

#include "moc_OfflineControlView.cpp"
