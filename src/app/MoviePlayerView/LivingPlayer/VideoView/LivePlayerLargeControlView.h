#pragma once
#include "MoviePlayerView/Barrage/FullScreenBarrage.h"
#include "MoviePlayerView/LivingPlayer/Cameras/CameraButton.h"
#include "MoviePlayerView/LivingPlayer/Cameras/FullScreenLiveCameraSelectionView.h"
#include "MoviePlayerView/LivingPlayer/VideoView/TimerLabelView.h"
#include "MoviePlayerView/Widgets/Live/LiveFullScreenControlView.h"

// The controls of an activity in full screen: with its cameras and its bullet comments.
class LivePlayerLargeControlView : public LiveFullScreenControlView
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(LivePlayerLargeControlView, QString, totalOnLineLabel)
    SHOWS(LivePlayerLargeControlView, TimerLabelView *, countdownLabel)
    SHOWS(LivePlayerLargeControlView, QString, cameraBtn)           // its title; empty: there is none
    SHOWS(LivePlayerLargeControlView, FullScreenBarrage *, barrage) // from the first manager on
    OWNS(FullScreenLiveCameraSelectionView, cameraSelectionView)
public:
    using LiveFullScreenControlView::LiveFullScreenControlView;
    qint64 camaraId = 0;                                // that plays

    void configCameraBtn(const std::shared_ptr<const VideoActivityInfo> &info, const LiveCameras &cameraList);
    void setCountdown(qint64 seconds);
    Q_INVOKABLE void clickCameraButton();

    void setDataAndBarrage(NewBarrageDataManager *barrageDataManager);
    void setShowBarrage(bool isShown);
signals:
    void barrageTapped(const QPointF &location);        // which is a tap on the picture below, too
private:
    CameraButton m_cameraButton;
};
