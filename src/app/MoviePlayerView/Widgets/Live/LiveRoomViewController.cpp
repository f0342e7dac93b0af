#include "MoviePlayerView/Widgets/Live/LiveRoomViewController.h"
#include "platform/RunLoop.h"

static const QByteArray liveRefreshAction = "refreshUI";

LiveRoomViewController::LiveRoomViewController(const QVariantMap &parameters, QObject *parent) : MoviePlayerViewController(parent)
{
    takeParameters(parameters);
}

void LiveRoomViewController::takeParameters(const QVariantMap &parameters)
{
    paramsDic = parameters;
    videoID = integer(parameters["videoId"]);
}

void LiveRoomViewController::viewDidLoad()
{
    MoviePlayerViewController::viewDidLoad();
    NotificationCenter::observe(this, "turnOnUpload", [this](const Notification &) {
        cancelRefresh();
        DelayedCalls::after(0.35, this, liveRefreshAction, [this] {
            if (host()->isOpenedBySignIn())
                refreshUI();
        });
    });
}

void LiveRoomViewController::cancelRefresh() { DelayedCalls::cancel(this, liveRefreshAction); }

void LiveRoomViewController::cleanPage()
{
    NotificationCenter::remove(this);
    DelayedCalls::cancel(this);
}

#include "moc_LiveRoomViewController.cpp"
