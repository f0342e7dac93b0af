#pragma once
#include "OfflinePages/List/OfflineRow.h"
#include "UIHelpper/Views/Shows.h"
#include <QAbstractListModel>
#include <QSet>
#include <QtQml/qqmlregistration.h>
#include <functional>

// The rows of any offline list, and which of them are ticked. It follows the downloads by inserts and removals, so a
// row that stays keeps its place, its looks and its tick. The roles are `cell` (an OfflineRow) and `isSelected`.
class OfflineList : public QAbstractListModel
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(OfflineList, int, count)
    SHOWS(OfflineList, int, selectedCount)
    SHOWS(OfflineList, bool, isAllSelected)             // and there is something to select
public:
    explicit OfflineList(QObject *parent = nullptr);
    using Source = std::function<QList<OfflineRow>()>;
    static QList<OfflineRow> unfinished();
    static QList<OfflineRow> finished();
    Source source = unfinished;

    bool isFollowing = false;                           // out of sight it needn't: every change costs a frame
    void reloadData();
    const QList<OfflineRow> &all() const { return m_rows; }
    FileModelPtr fileModelAt(int row) const { return m_rows.value(row).fileModel(); }

    void toggleSelection(int row);
    void selectAll(bool selected);
    QList<FileModelPtr> selectedRecords();              // as they are in the engine's lists at this moment

    int rowCount(const QModelIndex & = {}) const override { return int(m_rows.size()); }
    QVariant data(const QModelIndex &index, int role) const override;
    QHash<int, QByteArray> roleNames() const override { return {{CellRole, "cell"}, {SelectedRole, "isSelected"}}; }

signals:
    void reloaded();

private:
    enum { CellRole = Qt::UserRole, SelectedRole };
    void reloadSoon();
    void followRecord(const QString &key);
    void removeRowAt(int row);
    void selectionChanged();

    QList<OfflineRow> m_rows;
    QSet<QString> m_selection;                          // keys of rows
    bool m_isReloadDue = false;
};
