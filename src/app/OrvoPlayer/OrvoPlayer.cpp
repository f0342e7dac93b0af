/*
 * Passes the upkeep of the cache to the shared ad download manager; the first call of
 * `shareInstance` also removes unused files.
 */
#include "OrvoPlayer/OrvoPlayer.h"
#include "OrvoPlayer/ADPlayer/ADDownloadManager.h"

OrvoPlayer &OrvoPlayer::shareInstance()
{
    static OrvoPlayer shared;
    return shared;
}

OrvoPlayer::OrvoPlayer() { removeUnusedFiles(); }
void OrvoPlayer::removeUnusedFiles() { ADDownloadManager::shareInstance().removeUnusedFiles(); }
void OrvoPlayer::clearAllCache() { ADDownloadManager::shareInstance().clear(); }
