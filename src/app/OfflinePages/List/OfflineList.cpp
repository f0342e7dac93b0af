/*
 * Keeps a list model in step with the download lists by comparing row keys instead of resetting. A
 * change to a list schedules one reload for the next turn, while a change to a single record only
 * repaints the rows concerned. `reloadData` asks `source` for the wanted rows, removes, moves and
 * adds until the held ones match, and then refreshes the counts and ticks. Ticks are stored by
 * key, so they survive a move but not the removal of their row.
 */
#include "OfflinePages/List/OfflineList.h"
#include "DownloadModel/DownloadLists.h"
#include "platform/RunLoop.h"

static QSet<QString> keysOfOfflineRows(const QList<OfflineRow> &rows)
{
    QSet<QString> keys;
    for (const OfflineRow &row : rows)
        keys << row.key;
    return keys;
}

QList<OfflineRow> OfflineList::unfinished() { return OfflineRow::each(OfflineRow::Unfinished, DownloadList::singleton().array()); }
QList<OfflineRow> OfflineList::finished() { return OfflineRow::each(OfflineRow::Finished, FinishList::singleton().array()); }

OfflineList::OfflineList(QObject *parent) : QAbstractListModel(parent)
{
    const DownloadChanges *const changes = &DownloadChanges::shared();
    connect(changes, &DownloadChanges::downloadListChanged, this, &OfflineList::reloadSoon);
    connect(changes, &DownloadChanges::finishListChanged, this, &OfflineList::reloadSoon);
    connect(changes, &DownloadChanges::recordChanged, this, &OfflineList::followRecord);
}

// When the engine is done: a finished download is in neither list for a moment.
void OfflineList::reloadSoon()
{
    // The flag is raised only while following. Further changes before the reload find it set and
    // add nothing.
    if (!isFollowing || std::exchange(m_isReloadDue, true))
        return;
    onNextTurn(this, [this] {
        // A direct `reloadData()` in the meantime has cleared the flag, and this one is spared.
        if (m_isReloadDue)
            reloadData();
    });
}

void OfflineList::followRecord(const QString &key)
{
    // The summary speaks for all the downloads, so it is repainted whichever record changed.
    for (int row = 0; isFollowing && row < rowCount(); ++row)
        if (m_rows[row].isSummary() || m_rows[row].key == key)
            emit dataChanged(index(row), index(row), {CellRole});
}

void OfflineList::removeRowAt(int row)
{
    beginRemoveRows({}, row, row);
    m_rows.removeAt(row);
    endRemoveRows();
}

void OfflineList::reloadData()
{
    m_isReloadDue = false;
    const QList<OfflineRow> wanted = source();
    if (!m_rows.isEmpty()) {
        const QSet<QString> staying = keysOfOfflineRows(wanted);
        m_selection.intersect(staying);
        // Going from the bottom up, a removal doesn't shift the rows still to be checked.
        for (int row = rowCount() - 1; row >= 0; --row)
            if (!staying.contains(m_rows[row].key))
                removeRowAt(row);
    }
    int row = 0;
    for (; row < rowCount() && row < wanted.size(); ++row) {
        // A moved row is taken out further down and inserted here. Held A B C and wanted C A B: C
        // is removed from 2 and inserted at 0, and the rest then matches.
        if (m_rows[row].key != wanted[row].key) {
            const auto later = std::find_if(m_rows.cbegin() + row, m_rows.cend(), [&](auto &held) { return held.key == wanted[row].key; });
            if (later != m_rows.cend())
                removeRowAt(int(later - m_rows.cbegin()));
            beginInsertRows({}, row, row);
            m_rows.insert(row, wanted[row]);
            endInsertRows();
        }
        // The same key can stand for new contents, such as a collection that gained an episode.
        m_rows[row] = wanted[row];
    }
    while (rowCount() > wanted.size())                  // a damaged list may have held a key twice
        removeRowAt(rowCount() - 1);
    if (row > 0)
        emit dataChanged(index(0), index(row - 1), {CellRole});
    // Here all held rows already match the start of `wanted`, so only the tail is announced
    // although the whole list is assigned.
    if (row < wanted.size()) {
        beginInsertRows({}, row, int(wanted.size()) - 1);
        m_rows = wanted;
        endInsertRows();
    }
    count = rowCount();
    selectionChanged();
    emit reloaded();
}

QVariant OfflineList::data(const QModelIndex &index, int role) const
{
    const OfflineRow row = m_rows.value(index.row());
    return role == SelectedRole ? QVariant(m_selection.contains(row.key)) : QVariant::fromValue(row);
}

// The selection

void OfflineList::toggleSelection(int row)
{
    // `remove` returns false for a key that wasn't ticked, and then it is added. A row out of
    // range yields a default row, which counts as a summary and is ignored.
    if (const OfflineRow ticked = m_rows.value(row); !ticked.isSummary() && !m_selection.remove(ticked.key))
        m_selection << ticked.key;
    selectionChanged();
}

void OfflineList::selectAll(bool selected)
{
    m_selection = selected ? keysOfOfflineRows(m_rows) : QSet<QString>();
    m_selection.remove(OfflineRow::summary().key);
    selectionChanged();
}

void OfflineList::selectionChanged()
{
    // An empty model has no first or last index to announce.
    if (m_rows.isEmpty()) {
        selectedCount = 0;
        isAllSelected = false;
        return;
    }
    selectedCount = int(m_selection.size());
    // The summary can't be ticked, so it is subtracted as 1: three ticks in four rows with a
    // summary are all.
    isAllSelected = !m_selection.isEmpty() && m_selection.size() == m_rows.size() - m_rows.first().isSummary();
    emit dataChanged(index(0), index(rowCount() - 1), {SelectedRole});
}

QList<FileModelPtr> OfflineList::selectedRecords()
{
    // Reloading first drops the ticks of records that are gone and brings collections up to date.
    reloadData();
    QList<FileModelPtr> records;
    for (const OfflineRow &row : std::as_const(m_rows))
        if (m_selection.contains(row.key))
            records << row.records;
    return records;
}

#include "moc_OfflineList.cpp"
