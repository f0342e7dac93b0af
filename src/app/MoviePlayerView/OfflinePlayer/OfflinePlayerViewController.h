#pragma once
#include "DownloadModel/FileModel.h"
#include "MoviePlayerView/OfflinePlayer/OfflinePlayerView.h"
#include "OrvoPlayer/KXVideoPlayer.h"
#include "StatisticsModel/OrvoStatisticsData.h"
#include "UIHelpper/Pages/BaseViewController.h"

// Plays a finished download in full screen, and after it the next ones of its collection. It needs no network.
class OfflinePlayerViewController : public BaseViewController, public KXVideoPlayerDelegate, public OfflinePlayerViewDelegate
{
    Q_OBJECT
    QML_ELEMENT
    OWNS(OfflinePlayerView, playerView)
public:
    // None for a record whose file is gone or has failed to play. `keys` are its collection's, in playing order.
    static OfflinePlayerViewController *open(BaseViewController *presenter, const FileModelPtr &record, const QStringList &keys = {});

    explicit OfflinePlayerViewController(QObject *parent = nullptr);
    ~OfflinePlayerViewController() override { kxplayer->stop(); }
    KXVideoPlayer *const kxplayer = new KXVideoPlayer(playerView, this);

    const FileModelPtr &fileModel() const { return m_fileModel; }
    void setFileModel(const FileModelPtr &record);      // and plays it
    void setCollectionIndexArray(const QStringList &keys) { m_collectionIndexArray = keys; }
    void clickBack();
    void videoPlayerDidControlByEvent(KXVideoPlayer *, int event);      // for controls other than its own:
    void MoviePlayerViewClickEvent(int tag);                            // both only go back

    void clean() override { kxplayer->stop(); }
    int supportedInterfaceOrientations() const override { return 1 << 3 | 1 << 4; }
    bool shouldAutorotate() const override { return false; }

    void controlEvent(int code) override;
    void seekTime(double seconds) override;

    bool shouldVideoPlayerChangeStateTo(KXVideoPlayer *, int state) override;
    void videoPlayerDidPlayFrame(KXVideoPlayer *, const TrackPtr &track, double time, double) override { track->playsAt(time); }
    void videoPlayerDidPlayToEnd(KXVideoPlayer *, const TrackPtr &) override;
    void handleErrorCodeCustomMessage(int code, const TrackPtr &track, const QString &message) override;

private:
    void BecomeActive();
    void EnterBackground();
    void aplayToStatustics();
    bool playNext();                                    // that can be played

    FileModelPtr m_fileModel;
    QStringList m_collectionIndexArray;
    OrvoStatisticsData m_orvoStatisticsData;
    bool m_isEndFisrtPlay = false;                      // the record's play is reported
    bool m_hasPlayed = false;                           // this record or one before it
    bool m_isInterrupted = false;                       // by the background, not paused by the viewer
};
