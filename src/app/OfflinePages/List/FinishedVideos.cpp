/*
 * Sorts the finished downloads into collections and single videos, then orders the collections
 * with numbered episodes by the last number in each file name.
 */
#include "OfflinePages/List/FinishedVideos.h"
#include "DownloadModel/DownloadLists.h"
#include <map>

// The last number in its name, or 0.
static double episodeNumberOfDownload(const FileModel &record)
{
    // "Film 2 part 12.MP4" has 18 characters, so the scan starts at 14 and finds "12". Without a
    // digit the slice is empty and converts to 0.
    const QString name = text(record.fileName);
    const auto isDigit = [&](qsizetype at) { return name[at] >= u'0' && name[at] <= u'9'; };
    qsizetype end = std::max<qsizetype>(name.size() - 4, 0);    // ".MP4" has a digit, too
    while (end > 0 && !isDigit(end - 1))
        --end;
    qsizetype start = end;
    while (start > 0 && isDigit(start - 1))
        --start;
    return QStringView(name).sliced(start, end - start).toDouble();
}

bool FinishedVideos::hasNumberedEpisodes(const FileModel &record)
{
    const qint64 root = integer(record.rootid);
    return root == 1 || root == 2 || root == 7;
}

FinishedVideos FinishedVideos::classifyFinishList()
{
    FinishedVideos videos;
    for (const FileModelPtr &record : FinishList::singleton().array())
        (isPresent(record->collectionId) ? videos.collections[text(record->collectionId)] : videos.singles) << record;
    for (QList<FileModelPtr> &episodes : videos.collections) {
        // The first record decides for its whole collection. There is always one, as a list is
        // created only to append to it.
        if (!hasNumberedEpisodes(*episodes.first()))
            continue;
        // A multimap keeps episodes with equal numbers, in the order they came; a plain map would
        // drop them.
        std::multimap<double, FileModelPtr> byNumber;
        for (const FileModelPtr &episode : std::exchange(episodes, {}))
            byNumber.emplace(episodeNumberOfDownload(*episode), episode);
        for (const auto &numbered : byNumber)
            episodes << numbered.second;
    }
    return videos;
}
