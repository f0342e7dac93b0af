#pragma once
#include "MoviePlayerView/LivingPlayer/VideoView/LivePlayerControlView.h"
#include "MoviePlayerView/Widgets/Live/LiveHostView.h"

// Plays one camera of an activity. `videoID` is the camera's; the activity's own stands for the one that the service chooses.
class LivePlayerView : public LiveHostView
{
    Q_OBJECT
public:
    explicit LivePlayerView(LivePlayerControlView *videoView, const QVariantMap &parameters = {}, QObject *parent = nullptr);
    LivePlayerControlView *const wVideoView;
    QString actID;

    void setParamsDic(const QVariantMap &parameters);
    void setLiveInfo(const std::shared_ptr<const PhoneLiveUrlObject> &info);
    void applyNet() override;
    void exitClear() override;
    void controlEvent(int code) override;
signals:
    void isOpening();
protected:
    OperationPtr sourceCall() const override;
    LiveSourceTrack::Dispatcher dispatcher() const override { return CDNApi::getCDNUrl; }
    void logOpening(const QString &details) override;
    QString reportedVideoId() const override { return actID; }
    QString purchasedSourceId() const override { return text(m_liveCheckObject->sourceId); }
    void postPageView(const QString &sourceId) override { PlayReports::postPageView("59", sourceId, videoID(), {}); }
    void complete(AuditBxrStatisticsData &audit) const override { audit.vid = actID; }
    void share() override;
    void sourceAccepted() override;
    void sourceRefused() override;
    void resumeOverCellular() override { applyNet(); }
    void setFullScreen(bool full) override;
};
