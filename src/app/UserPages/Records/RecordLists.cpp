/*
 * Shows a RecordSource's groups as a list of videos. Each appearance asks the source for data; the
 * source calls loaded, which sets the two flags and fills the list from buildRows(). Announced
 * deletions are dropped from the same source and reach the list through the same callback. The
 * subclasses supply the rows and the editor page.
 */
#include "UserPages/Records/RecordLists.h"
#include "MainView/AppLinks.h"
#include "MainView/MainViewController.h"
#include "MainView/SubPage.h"
#include "UIHelpper/Ways.h"
#include "UserPages/Records/RecordEditors.h"
#include "platform/Clock.h"

RecordListPage::RecordListPage(const QString &title, const char *sourceCode, std::unique_ptr<RecordSource> source)
    : m_source(std::move(source)), m_title(title), m_sourceCode(sourceCode)
{
    m_source->loaded = [this] {
        isLoadFailed = m_source->hasFailed;
        isEmpty = !m_source->haveData();
        m_rows.setRows(isEmpty ? QList<QVariantMap>() : buildRows());
    };
}

void RecordListPage::viewDidLoad()
{
    SubPage::viewDidLoad(this, m_title);
    NotificationCenter::observe(this, m_source->deletedNotification(), [this](const Notification &deleted) { m_source->drop(deleted); });
    NotificationCenter::observe(this, recordsChangedNotification, [this](const Notification &) {
        if (isOnDisplay)                                // the film or the editor was left before the answer
            m_source->updateData();
    });
    setRightButtonImage("downdelete-icon", "downdelete-icon", [this] { modifyAction(); });
}

void RecordListPage::viewWillAppear(bool animated)
{
    UserSubPage::viewWillAppear(animated);
    m_source->updateData();
}

void RecordListPage::didSelectRow(int row)
{
    const QVariant videoId = m_rows.rows().value(row).value("videoId");
    // A title row has no videoId, and a row out of range gives an empty map, so neither opens a
    // video.
    if (!videoId.isValid())
        return;
    countAs(m_sourceCode);
    Ways::openVideo(videoId.toLongLong());
}

void RecordListPage::modifyAction() { MainViewController::singleton()->presentViewController(makeEditor()); }

QList<QVariantMap> PlayRecordViewController::buildRows() const
{
    QList<QVariantMap> rows;
    // A group without rows, such as an empty "今天", still gets its title row and its section
    // number.
    for (int section = 0; const RecordSource::Group &group : m_source->groups) {
        rows << QVariantMap{{"section", section++}, {"title", group.typeName}};
        // No more than 20 rows of a group are listed: of 35, the last 15 stay in the source only.
        for (QVariantMap row : group.rows.mid(0, 20)) {
            // Line breaks and tabs become spaces first, so that one remove() takes them all.
            row["time"] = row["time"].toString().simplified().remove(u' ');
            rows << row;
        }
    }
    return rows;
}

BaseViewController *PlayRecordViewController::makeEditor() const { return new EditPlayRecordViewController; }

BaseViewController *FavoriteViewController::makeEditor() const { return new EditFavoriteViewController; }
