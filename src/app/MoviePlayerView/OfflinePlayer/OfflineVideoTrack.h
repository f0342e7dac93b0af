#pragma once
#include "DownloadModel/FileModel.h"
#include "OrvoPlayer/KXVideoPlayerTrack.h"

// The file of a finished download. Its record remembers how far it was watched.
class OfflineVideoTrack : public KXVideoPlayerTrack
{
public:
    explicit OfflineVideoTrack(FileModelPtr record);
    const FileModelPtr fileModel;
    bool isChangeUrl = false;                           // its address has been handed out

    void getTruthUrl(UrlAnswer completion) override;
    void setLastDurationWatchedInSeconds(double seconds) override;
private:
    void videoLoadedBefore();
};
