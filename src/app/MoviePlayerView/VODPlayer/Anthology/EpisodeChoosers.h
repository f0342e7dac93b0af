#pragma once
#include "NetworkModel/Ask.h"
#include "ServiceApi/Episodes.h"
#include <functional>
#include <optional>

// What the chooser of all episodes of a list is opened with.
struct EpisodeChoice
{
    qint64 videoId = 0;
    QString url;
    QVariantMap parameters;
    bool isDownload = false;                            // to download them, not to watch one
    qint64 currentPage = 1;
    std::function<void()> downloadOpenVip = {};         // the viewer wants to become a member
    bool couldShowPlayingTips = true;                   // the row of `videoId` is marked

    struct Reply { std::shared_ptr<JsonHttpOperation> operation; std::shared_ptr<DownloadListOperation> list; NoAnswer failure; };
    std::optional<Reply> reply = {};                    // of an opener that has asked for the first page itself
    QString title = {};                                 // of the list
};

// `AllAnthologyView::open` and `close`. A new one replaces the old, and the rotation is locked while it is open.
inline std::function<void(const EpisodeChoice &, std::function<void(const std::shared_ptr<VideoListObject> &)> chosen)> openAllEpisodes;
inline std::function<void()> closeAllEpisodes;          // the lists that it was opened from are going
