#pragma once
#include "UIHelpper/Pages/PhoneCategoryViewController.h"
#include "UIHelpper/Views/RowList.h"
#include "UserPages/Records/RecordSource.h"

// Selects records and deletes them, where the list came from. A row also has "isSelected"; a group's name is a row
// without "videoId".
class RecordEditor : public PhoneCategoryViewController
{
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("a base")
    SHOWS(RecordEditor, bool, isEmpty)
    SHOWS(RecordEditor, bool, isLoadFailed)             // so it isn't known to be
    SHOWS(RecordEditor, bool, isSelectedAll)
    SHOWS(RecordEditor, int, selectedNumber)
    Q_PROPERTY(QAbstractItemModel *rows READ rows CONSTANT)
public:
    RowList *rows() { return &m_rows; }
    void viewDidLoad() override;
    Q_INVOKABLE void loadAgain() { isEmpty = isLoadFailed = false, m_source->updateData(); }
    Q_INVOKABLE void didSelectRow(int row);
    Q_INVOKABLE void selectAll();
    Q_INVOKABLE void doDelete();
protected:
    RecordEditor(const QString &title, std::unique_ptr<RecordSource> source);
    const std::unique_ptr<RecordSource> m_source;
    std::function<void(const QList<qint64> &videoIds)> m_didDelete;
private:
    QList<qint64> allVideoIds() const;
    void select(const QList<qint64> &videoIds);
    void unselectGone();
    void refreshSelectedNumber();
    QList<qint64> m_selection;                          // in the order of selection
    RowList m_rows{this};
};

class EditPlayRecordViewController : public RecordEditor
{
    Q_OBJECT
    QML_ELEMENT
public:
    EditPlayRecordViewController() : RecordEditor("编辑播放记录", makePlayRecordSource()) {}
    void viewDidLoad() override;
};

class EditFavoriteViewController : public RecordEditor
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(EditFavoriteViewController, bool, isEditing)  // the table's own mode: it only indents the rows
public:
    EditFavoriteViewController() : RecordEditor("编辑收藏", makeFavoriteSource())
    {
        m_didDelete = [](const QList<qint64> &videoIds) { makeFavoriteSource()->removeFromDevice(videoIds); };
    }
    void editClick() { isEditing = !isEditing; }
    void viewWillAppear(bool animated) override;
};
