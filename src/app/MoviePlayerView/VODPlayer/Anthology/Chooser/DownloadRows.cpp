#include "MoviePlayerView/VODPlayer/Anthology/Chooser/DownloadRows.h"
#include "BaseKit/FilePathHelper.h"
#include "DownloadModel/DownloadLists.h"

DownloadRows::DownloadRows(QObject *parent) : EpisodeList(parent)
{
    const auto refresh = [this](int first, int last) {
        if (first >= 0 && last >= first)
            emit dataChanged(index(first), index(last), {StatusRole, ProgressRole});
    };
    const DownloadChanges *const changes = &DownloadChanges::shared();
    connect(changes, &DownloadChanges::recordChanged, this, [=, this](const QString &key) {
        const int row = indexOf(key.toLongLong());
        refresh(row, row);
    });
    for (const auto signal : {&DownloadChanges::downloadListChanged, &DownloadChanges::finishListChanged})
        connect(changes, signal, this, [=, this] { refresh(0, rowCount() - 1); });
}

DownloadRows::Status DownloadRows::statusOf(const VideoListObject &episode)
{
    if (const FileModelPtr record = FinishList::singleton().objectAtKey(episode.key()))
        return flag(record->error) || !FilePathHelper::isExistFile(text(record->targetPath)) ? Failed : Finished;
    if (const FileModelPtr record = DownloadList::singleton().objectAtKey(episode.key()))
        return record->state() == FileModel::Running ? Downloading : record->state() == FileModel::Failed ? Failed : Waiting;
    return integer(episode.isvip) == 0 && episode.downloadUrl.count() == 0 ? Forbidden : Possible;
}

QVariant DownloadRows::data(const QModelIndex &index, int role) const
{
    const Episode episode = episodes().value(index.row());
    if (role == StatusRole)
        return episode ? statusOf(*episode) : Possible;
    if (role != ProgressRole)
        return EpisodeList::data(index, role);
    const FileModelPtr record = episode ? DownloadList::singleton().objectAtKey(episode->key()) : nullptr;
    return record && number(record->fileSize) > 0 ? record->progress() : -1.0;
}

QHash<int, QByteArray> DownloadRows::roleNames() const
{
    QHash<int, QByteArray> names = EpisodeList::roleNames();
    names.insert({{StatusRole, "status"}, {ProgressRole, "progress"}});
    return names;
}
