#pragma once
#include "MoviePlayerView/LivingPlayer/Cameras/LiveCameraSeclectionView.h"

// What an activity's information makes of the button that leads to its cameras.
struct CameraButton
{
    CameraButton() = default;
    CameraButton(const std::shared_ptr<const VideoActivityInfo> &info, const LiveCameras &cameras);
    QString title;                                      // empty: there is no button
    QString picture;
    QString page;                                       // a web page chooses; empty: the row of cameras does
    bool opensCameraList() const { return !title.isEmpty() && page.isEmpty(); }
};

// The address with one "camaraId", as the last item of its query.
QString applyCamaraId(const QString &url, qint64 camaraId);
