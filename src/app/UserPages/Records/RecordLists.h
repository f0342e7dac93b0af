#pragma once
#include "UIHelpper/Views/RowList.h"
#include "UserPages/Records/RecordSource.h"
#include "UserPages/UserSubPage.h"

// A list of videos that play when tapped, loaded anew at each appearance.
class RecordListPage : public UserSubPage
{
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("a base")
    SHOWS(RecordListPage, bool, isEmpty)
    SHOWS(RecordListPage, bool, isLoadFailed)           // so it isn't known to be
    Q_PROPERTY(QAbstractItemModel *rows READ rows CONSTANT)
public:
    RowList *rows() { return &m_rows; }
    void viewDidLoad() override;
    void viewWillAppear(bool animated) override;
    Q_INVOKABLE void didSelectRow(int row);
    Q_INVOKABLE void loadAgain() { isEmpty = isLoadFailed = false, m_source->updateData(); }
    void modifyAction();
protected:
    RecordListPage(const QString &title, const char *sourceCode, std::unique_ptr<RecordSource> source);
    virtual QList<QVariantMap> buildRows() const = 0;
    virtual BaseViewController *makeEditor() const = 0;
    const std::unique_ptr<RecordSource> m_source;
private:
    const QString m_title;
    const char *const m_sourceCode;
    RowList m_rows{this};
};

// Each group has a title row, which has "section" in the place of "videoId".
class PlayRecordViewController : public RecordListPage
{
    Q_OBJECT
    QML_ELEMENT
public:
    PlayRecordViewController() : RecordListPage("播放记录", "3", makePlayRecordSource()) {}
private:
    QList<QVariantMap> buildRows() const override;
    BaseViewController *makeEditor() const override;
};

class FavoriteViewController : public RecordListPage
{
    Q_OBJECT
    QML_ELEMENT
public:
    FavoriteViewController() : RecordListPage("我的收藏", "5", makeFavoriteSource()) {}
private:
    QList<QVariantMap> buildRows() const override { return m_source->groups.value(0).rows; }
    BaseViewController *makeEditor() const override;
};
