#include "MoviePlayerView/VODPlayer/Widgets/EpisodeList.h"

void EpisodeList::show(const QList<Episode> &episodes)
{
    const int more = int(episodes.size() - m_episodes.size());
    if (more == 0 && episodes == m_episodes)
        return;
    const bool isKept = !m_episodes.isEmpty() && more > 0;
    if (isKept && episodes.mid(more) == m_episodes)
        beginInsertRows({}, 0, more - 1);
    else if (isKept && episodes.first(m_episodes.size()) == m_episodes)
        beginInsertRows({}, int(m_episodes.size()), int(episodes.size()) - 1);
    else {
        beginResetModel();
        m_episodes = episodes;
        return endResetModel();
    }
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
