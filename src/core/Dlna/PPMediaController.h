#pragma once
#include "Dlna/Messenger.h"
#include "Dlna/PPMediaDevice.h"
#include "Dlna/PPUPnP.h"

class PP_MediaController;

// All on the main thread, in a later turn than what they tell of. The answers of the two questions aren't used.
class PPMediaControllerDelegate : public Delegate
{
public:
    virtual bool shouldAddServer(const MediaDevicePtr &) { return true; }
    virtual void didRemoveServer(const MediaDevicePtr &) {}
    virtual bool shouldAddSpeaker(const MediaDevicePtr &) { return true; }
    virtual void didRemoveSpeaker(const MediaDevicePtr &) {}
    virtual void browseDidRespond(const MediaObjectPtr & /*userData*/) {}
    virtual void speakerUpdated(const MediaDevicePtr &) {}
    virtual void speakerDidSetAVTransportURI(const MediaDevicePtr &) {}
    virtual void speakerDidRefuseURI(const MediaDevicePtr &) {}     // or to play it
    virtual void speakerDidPlay(const MediaDevicePtr &) {}
    virtual void speakerDidStopPlay(const MediaDevicePtr &) {}
    virtual void speakerDidPausePlay(const MediaDevicePtr &) {}
    virtual void didReceiveRequest(const PPMsgBody &) {}
};

// Commands renderers ("speakers") and asks media servers. Each command says whether it was sent; what comes of it
// reaches the delegate through the bridge.
class PPMediaController : public QObject
{
public:
    explicit PPMediaController(PPUPnP *upnp);
    ~PPMediaController() override;
    static PPMediaController &sharedMediaController();  // the one made last, or a new one on the shared engine
    Weak<PPMediaControllerDelegate> delegate;

    bool setRemoteUrl(const QString &url, const QString &name, const MediaDevicePtr &speaker);
    bool setCurrentSong(const std::shared_ptr<PPMediaItem> &song, const MediaDevicePtr &speaker);
    bool playSpeaker(const MediaDevicePtr &speaker);
    bool pauseSpeaker(const MediaDevicePtr &speaker);
    bool stopSpeaker(const MediaDevicePtr &speaker);
    bool setMuted(bool mute, const MediaDevicePtr &speaker);
    // Of each at most one in 0.75 s, the last one when that time is over. The record shows it at once.
    bool seek(double seconds, const MediaDevicePtr &speaker);
    bool setVolume(int volume, const MediaDevicePtr &speaker);

    bool updateMediaInfoForSpeaker(const MediaDevicePtr &speaker);
    bool updatePositionInfoForSpeaker(const MediaDevicePtr &speaker);
    bool updateTransportInfoForSpeaker(const MediaDevicePtr &speaker);
    bool updateMutedForSpeaker(const MediaDevicePtr &speaker);
    bool updateVolumeForSpeaker(const MediaDevicePtr &speaker);

    bool browseContentsOfFolder(const QString &folderId, const MediaDevicePtr &server, int fromIndex, int number, const MediaObjectPtr &userData);
    bool browseMetadataOfItem(const QString &itemId, const MediaDevicePtr &server, const MediaObjectPtr &userData);

    bool request(const PPMsgBody &body, const MediaDevicePtr &speaker);
    bool respons(const PPMsgBody &body, const MediaDevicePtr &speaker);
    QList<PPMsgBody> taskManager;                       // the requests that wait for their response

    bool isSendingTo(const MediaDevicePtr &speaker) const;
    void finishSending(int milliseconds);               // before the process ends
    static QString stringWithDurationTime(double seconds);          // "01:02:05"

private:
    friend class PP_MediaController;
    bool setAddress(const QString &uri, const QString &metaData, const MediaDevicePtr &speaker);
    bool sendLast(const QByteArray &what, double PPMediaDevice::*lastTime, const MediaDevicePtr &speaker, std::function<bool()> send);
    bool browse(const QString &id, const char *flag, const MediaDevicePtr &server, int from, int count, const MediaObjectPtr &userData);
    bool sendMessage(const char *action, const PPMsgBody &body, const MediaDevicePtr &speaker);
    void hearResponse(const QString &devid, const QString &msgid, const QString &params);
    const std::unique_ptr<PP_MediaController> mediaController;
};
