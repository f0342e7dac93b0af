/*
 * Declares a page that holds one player, the view it plays in and the track it was given. The page
 * is the delegate of both the request and the player, and their callbacks fill the properties that
 * the interface shows. The invokable methods go the other way, from the interface to the player.
 * Both delegate bases are private, so only the class itself can pass itself on as one.
 */
#pragma once
#include "NetworkModel/JsonHttpOperation.h"
#include "NetworkModel/RequestSlot.h"
#include "OrvoPlayer/KXVideoPlayer.h"
#include "OrvoPlayer/VODPlayerTrack.h"
#include "UIHelpper/BaseViewController.h"

// Plays a video and nothing else, until the page for videos is here: the picture, what the player does, a few buttons.
class TrialPlayerViewController : public BaseViewController, private JsonHttpOperationDelegate, private KXVideoPlayerDelegate
{
    Q_OBJECT
    QML_ELEMENT
    OWNS(KXVideoPlayerViewTemple, videoView)
    SHOWS(TrialPlayerViewController, QString, title)
    SHOWS(TrialPlayerViewController, QString, state)
    SHOWS(TrialPlayerViewController, QString, message)
    SHOWS(TrialPlayerViewController, QString, node)     // that serves the stream
    SHOWS(TrialPlayerViewController, double, time)
    SHOWS(TrialPlayerViewController, double, duration)
    SHOWS(TrialPlayerViewController, int, definition)
public:
    // Lets QML create the page, which takes a constructor without an id; the 0 means that no video
    // is requested.
    explicit TrialPlayerViewController(QObject *parent = nullptr) : TrialPlayerViewController(0, parent) {}
    explicit TrialPlayerViewController(qint64 videoId, QObject *parent = nullptr);
    // May be left unset: the back button checks it before the call.
    std::function<void()> leave;

    void viewDidLoad() override;
    void viewWillDisappear(bool animated) override;
    void clean() override { player.stop(); }
    // A mask with bits 1, 3 and 4 set, so 2 + 8 + 16 = 26.
    int supportedInterfaceOrientations() const override { return 1 << 1 | 1 << 3 | 1 << 4; }

    Q_INVOKABLE void playOrPause();
    Q_INVOKABLE void seekTo(double seconds) { player.seekTime(seconds); }
    Q_INVOKABLE void changeDefine(int definition);

private:
    void didDownloadedJsonData(const std::shared_ptr<JsonHttpOperation> &sender, const QVariant &object, const Error &error) override;
    void videoPlayerOldStateNewState(KXVideoPlayer *, int oldState, int newState) override;
    void videoPlayerDidPlayFrame(KXVideoPlayer *, const TrackPtr &, double time, double lastTime) override;
    void videoPlayerNotifyTimeOut(KXVideoPlayer *, const TrackPtr &, int kind) override;
    void handleErrorCodeCustomMessage(int code, const TrackPtr &, const QString &text) override;
    void tryNextNode();

    const qint64 videoId;
    // Each reply is checked against this before it is used.
    RequestSlot request;
    // Null until a reply with sources has come; shared with the player, which loads it.
    std::shared_ptr<VODPlayerTrack> track;
    // Takes `videoView`, so it has to stay below it: members are initialised in the order they are
    // declared.
    KXVideoPlayer player{videoView};
    // Runs the delayed reload of `tryNextNode`.
    After later{this};
};
