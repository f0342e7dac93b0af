#pragma once
#include "MoviePlayerView/AnchorLivingPlayer/VideoView/AncLivingControlView.h"
#include "MoviePlayerView/Widgets/Live/LiveHostView.h"

using AncLivingTrack = LivePlayerTrack;
using AncLivingDataReport = LiveDataReport;

// Plays an anchor's room, whose id is `videoID`. It asks for the room's information and its source side by side.
class AncLivingView : public LiveHostView
{
    Q_OBJECT
public:
    explicit AncLivingView(AncLivingControlView *videoView, const QVariantMap &parameters = {}, QObject *parent = nullptr);
    AncLivingControlView *const wVideoView;
    qint64 cameraId = 0;

    void setParamsDic(const QVariantMap &parameters);   // of another room; setting its id loads it
    void playVideo() override;
    void sourceRetry();                                 // through the live channels' request
    void exitClear() override;
    QString currentOrientationString() const;

    void videoPlayerWillChangeStateTo(KXVideoPlayer *player, const TrackPtr &track, int newState) override;
    void videoPlayerDidChangeStateFrom(KXVideoPlayer *player, const TrackPtr &track, int oldState) override;

protected:
    OperationPtr sourceCall() const override;
    void requestSource() override;
    void cancelNetOperation() override;
    void sourceAnswered(const JsonHttpOperation &request, const std::shared_ptr<JsonData> &reply, const Error &error) override;
    void logOpening(const QString &details) override;
    void logEnd(const QString &line) override;
    QString reportedVideoId() const override { return videoID(); }
    QString purchasedSourceId() const override { return text(videoTrack->currentVideoSource()->sourceId); }
    void postPageView(const QString &sourceId) override { PlayReports::postPageView("42", sourceId, {}, QString::number(cameraId)); }
    void share() override;
    void definitionDidChange() override;
    void resumeOverCellular() override;

private:
    void requestInformation();
    Ask<PhoneAncLiveUrlOperation> m_videoHttpOperation; // the information
};
