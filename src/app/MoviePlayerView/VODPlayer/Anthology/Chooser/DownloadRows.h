#pragma once
#include "MoviePlayerView/VODPlayer/Anthology/EpisodeList.h"

// Episodes with what has become of their downloads: the roles `status` and `progress` follow the engine.
class DownloadRows : public EpisodeList
{
public:
    enum Status { Possible = 0, Downloading = 1, Finished = 2, Waiting = 3, Failed = 4, Forbidden = 5 };
    explicit DownloadRows(QObject *parent = nullptr);
    static Status statusOf(const VideoListObject &episode);

    enum { StatusRole = Qt::UserRole + 1, ProgressRole };       // the latter 0 to 1; below 0 while the size is unknown
    QVariant data(const QModelIndex &index, int role) const override;
    QHash<int, QByteArray> roleNames() const override;
};
