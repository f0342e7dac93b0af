#include "OrvoPlayer/OrvoPlayer.h"
#include "OrvoPlayer/ADPlayer/ADDownloadManager.h"

OrvoPlayer &OrvoPlayer::shareInstance()
{
    static OrvoPlayer shared;
    return shared;
}

OrvoPlayer::OrvoPlayer() { removeUnlistedFiles(); }
void OrvoPlayer::removeUnlistedFiles() { ADDownloadManager::shareInstance().removeUnlistedFiles(); }
void OrvoPlayer::clearAllCache() { ADDownloadManager::shareInstance().clear(); }
