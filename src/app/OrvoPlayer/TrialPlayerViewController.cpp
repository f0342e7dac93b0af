/*
 * Runs a bare video page: it asks for the sources of a video, makes a track from the reply, has
 * the player load it and copies what the player reports into the shown properties. A time-out
 * while loading and a failure both lead to `tryNextNode`, which loads the same track again after a
 * delay. Any other time-out stops the player.
 */
#include "OrvoPlayer/TrialPlayerViewController.h"
#include "StatisticsModel/KXStatisticsGUID.h"

TrialPlayerViewController::TrialPlayerViewController(qint64 videoId, QObject *parent) : BaseViewController(parent), videoId(videoId)
{
    player.setDelegate(this);
    NotificationCenter::observe(this, willResignActiveNotification, [this](const Notification &) { player.pause(); });
    NotificationCenter::observe(this, didBecomeActiveNotification, [this](const Notification &) { player.play(); });
}

void TrialPlayerViewController::viewDidLoad()
{
    insertCustomNavigationBar();
    setBackButton([this] { if (leave) leave(); });
    // With an id of 0 nothing is requested, and the page has no track.
    if (videoId)
        request.start(PhoneVideoSourceOperation::getSourceWithVideoId(videoId, KXStatisticsGUID::sharedGUID()->guid(), this));
}

void TrialPlayerViewController::viewWillDisappear(bool) { player.stop(); }

void TrialPlayerViewController::didDownloadedJsonData(const std::shared_ptr<JsonHttpOperation> &sender, const QVariant &object,
                                                      const Error &error)
{
    if (!request.accepts(sender))
        return;
    const auto reply = record<PhoneVideoSourceOperation>(object);
    const auto video = reply ? record<VideoAuthentication>(reply->data) : nullptr;
    // A reply without sources counts as a failure. The message is the error's description if there
    // is an error, else the reply's own text, else empty.
    if (!video || video->videoSources.count() == 0) {
        message = error ? error.description : reply ? text(reply->err_msg) : QString();
        return;
    }
    title = text(video->videoName);
    setNavigationBarTitle(title);
    track = std::make_shared<VODPlayerTrack>();
    track->setVideoObject(video);
    definition = track->defineType();
    player.loadVideoWithTrack(track);
}

void TrialPlayerViewController::playOrPause() { player.isPlayingVideo() ? player.pause() : player.play(); }

void TrialPlayerViewController::changeDefine(int wanted)
{
    // There is no track before a usable reply has come.
    if (!track)
        return;
    // Pausing comes first because it hands the position to the track, and the reload goes on from
    // there. The reload itself runs in the next turn, when the new definition is already set.
    player.pause();
    track->changeDefine(wanted);
    definition = wanted;
    player.reloadCurrentVideoTrack();
}

void TrialPlayerViewController::videoPlayerOldStateNewState(KXVideoPlayer *, int, int newState)
{
    state = KXVideoPlayer::playerStateDescription(newState);
    // By now the address and the length are known, and a message from an earlier attempt no longer
    // applies.
    if (newState == KXVideoPlayer::ContentPlaying) {
        message = QString();
        node = track->streamURL.host();
        duration = track->totalVideoDuration;
    }
}

void TrialPlayerViewController::videoPlayerDidPlayFrame(KXVideoPlayer *, const TrackPtr &, double now, double) { time = now; }

void TrialPlayerViewController::videoPlayerNotifyTimeOut(KXVideoPlayer *, const TrackPtr &, int kind)
{
    message = QStringLiteral("time-out %1").arg(kind);
    if (kind == KXVideoPlayer::LoadingTimeOut)
        tryNextNode();
    else
        player.stop();
}

void TrialPlayerViewController::handleErrorCodeCustomMessage(int code, const TrackPtr &, const QString &text)
{
    message = QStringLiteral("%1 %2").arg(code).arg(text);
    tryNextNode();
}

void TrialPlayerViewController::tryNextNode()
{
    // The order matters: once 3 retries are counted, `writeToCDN` isn't called at all. If either
    // condition fails nothing is scheduled, and the message of the failure stays on the page.
    if (track->getRetryNum() < 3 && track->writeToCDN())
        later(1000, [this] {
            // Ends the failed attempt before the same track is loaded afresh.
            player.stop();
            player.loadVideoWithTrack(track);
        });
}

#include "moc_TrialPlayerViewController.cpp"
