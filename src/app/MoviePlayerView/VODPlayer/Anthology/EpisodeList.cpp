#include "MoviePlayerView/VODPlayer/Anthology/EpisodeList.h"

void EpisodeList::show(const QList<Episode> &episodes)
{
    const int held = rowCount(), more = int(episodes.size()) - held;
    const bool isBefore = more > 0 && episodes.mid(more) == m_episodes;
    const bool isBehind = more >= 0 && episodes.first(held) == m_episodes;
    if (!isBefore && !isBehind) {                       // others
        beginRemoveRows({}, 0, held - 1);
        m_episodes.clear();
        endRemoveRows();
        return show(episodes);
    }
    if (more == 0)
        return;
    const int first = isBehind ? held : 0;
    beginInsertRows({}, first, first + more - 1);
    m_episodes = episodes;
    endInsertRows();
}

int EpisodeList::indexOf(qint64 videoId) const
{
    for (int row = 0; row < m_episodes.size(); ++row)
        if (integer(m_episodes[row]->videoId) == videoId)
            return row;
    return -1;
}

QVariant EpisodeList::data(const QModelIndex &index, int) const
{
    const Episode episode = m_episodes.value(index.row());
    return episode ? shown(*episode) : QVariantMap();
}

#include "moc_EpisodeList.cpp"
