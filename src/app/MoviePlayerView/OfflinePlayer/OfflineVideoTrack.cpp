#include "MoviePlayerView/OfflinePlayer/OfflineVideoTrack.h"
#include "DownloadModel/DownloadLists.h"

OfflineVideoTrack::OfflineVideoTrack(FileModelPtr record) : fileModel(std::move(record)) { videoLoadedBefore(); }

// What was watched to its last five seconds starts anew.
void OfflineVideoTrack::videoLoadedBefore()
{
    if (double(integer(fileModel->playbackTime)) >= double(integer(fileModel->totalTime)) - 5)
        fileModel->playbackTime = 0.;
    setLastDurationWatchedInSeconds(number(fileModel->playbackTime));
    isVideoLoadedBefore = true;
}

void OfflineVideoTrack::setLastDurationWatchedInSeconds(double seconds)
{
    KXVideoPlayerTrack::setLastDurationWatchedInSeconds(seconds);
    fileModel->playbackTime = seconds;
    if (totalVideoDuration > 0)                         // unknown until the file has loaded
        fileModel->totalTime = totalVideoDuration;
    FinishList::singleton().save();
}

void OfflineVideoTrack::getTruthUrl(UrlAnswer completion)
{
    isChangeUrl = true;
    completion(QUrl::fromLocalFile(text(fileModel->targetPath)));
}
