#include "UserPages/Centre/UserTableHeaderView.h"
#include "UserPages/Records/RecordSource.h"

void UserTableHeaderView::setContent(const QList<std::shared_ptr<UserPlayRecordVideo>> &records)
{
    QList<QVariantMap> rows;
    for (const auto &video : records.mid(0, itemCount)) {
        rows << QVariantMap{{"videoId", integer(video->videoId)},
                            {"title", text(video->title)},
                            {"desc", text(video->time).isEmpty() ? progressText(*video) : text(video->time)},
                            {"from", deviceIconOf(*video)},
                            {"pic", text(video->image)}};
    }
    m_items.setRows(rows);
    isKnown = true;
}

void UserTableHeaderView::drop(const QList<qint64> &videoIds)
{
    QList<QVariantMap> rows = m_items.rows();
    if (rows.removeIf([&](const QVariantMap &row) { return videoIds.contains(row["videoId"].toLongLong()); }) == 0)
        return;
    m_items.setRows(rows);
    isKnown = false;
}
