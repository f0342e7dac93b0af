#pragma once
#include "ServiceApi/Episodes.h"
#include <functional>

// What the chooser of all episodes of a list is opened with.
struct EpisodeChoice
{
    qint64 videoId = 0;
    QString url;
    QVariantMap parameters;
    bool isDownload = false;                            // to download them, not to watch one
    qint64 currentPage = 1;
};

// The chooser's own file fills these; until then nothing leads there. A new one replaces the old, and the rotation is locked
// while it is open.
inline std::function<void(const EpisodeChoice &, std::function<void(const std::shared_ptr<VideoListObject> &)> chosen)> openAllEpisodes;
inline std::function<void()> closeAllEpisodes;          // the lists that it was opened from are going
