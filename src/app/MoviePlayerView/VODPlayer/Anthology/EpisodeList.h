#pragma once
#include "ServiceApi/Episodes.h"
#include <QAbstractListModel>

// Episodes for the looks, each as the role `episode`. Pages that come before or behind leave the rest in its place.
class EpisodeList : public QAbstractListModel
{
    Q_OBJECT
public:
    using Episode = std::shared_ptr<VideoListObject>;
    using QAbstractListModel::QAbstractListModel;
    void show(const QList<Episode> &episodes);
    const QList<Episode> &episodes() const { return m_episodes; }
    int indexOf(qint64 videoId) const;                  // -1: not held
    int rowCount(const QModelIndex & = {}) const override { return int(m_episodes.size()); }
    QVariant data(const QModelIndex &index, int role) const override;
    QHash<int, QByteArray> roleNames() const override { return {{Qt::UserRole, "episode"}}; }
private:
    QList<Episode> m_episodes;
};
