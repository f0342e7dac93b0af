#include "UserPages/Records/RecordEditors.h"
#include "ServiceApi/SignIn.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "UIHelpper/Alerts/Toast.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "platform/Clock.h"
#include <QPointer>
#include <QSet>

RecordEditor::RecordEditor(const QString &title, std::unique_ptr<RecordSource> source) : m_source(std::move(source))
{
    setNavigationBarTitle(title);
    m_source->loaded = [this] {
        unselectGone();
        isLoadFailed = m_source->hasFailed;
        isEmpty = !m_source->haveData();
        refreshSelectedNumber();
    };
}

void RecordEditor::viewDidLoad()
{
    insertCustomNavigationBar();
    NotificationCenter::observe(this, m_source->deletedNotification(), [this](const Notification &deleted) {
        m_source->drop(deleted);                        // the new list may not come
        m_source->updateData();
    });
    NotificationCenter::observe(this, recordsChangedNotification, [this](const Notification &) {
        if (m_selection.isEmpty())                      // else other rows would come to stand under the mouse
            m_source->updateData();
    });
    setCloseButton([this] { dismissViewController(); });
}

QList<qint64> RecordEditor::allVideoIds() const
{
    QList<qint64> videoIds;
    for (const RecordSource::Group &group : m_source->groups)
        for (const QVariantMap &row : group.rows)
            if (const qint64 videoId = row["videoId"].toLongLong(); !videoIds.contains(videoId))
                videoIds << videoId;
    return videoIds;
}

void RecordEditor::unselectGone()
{
    const QList<qint64> there = allVideoIds();
    m_selection.removeIf([&](qint64 videoId) { return !there.contains(videoId); });
}

void RecordEditor::refreshSelectedNumber()
{
    const QSet<qint64> selected(m_selection.begin(), m_selection.end());
    QList<QVariantMap> rows;
    for (const RecordSource::Group &group : m_source->groups) {
        if (!group.typeName.isEmpty() && !isEmpty)
            rows << QVariantMap{{"title", group.typeName}};
        for (QVariantMap row : group.rows) {
            row["isSelected"] = selected.contains(row["videoId"].toLongLong());
            rows << row;
        }
    }
    m_rows.setRows(rows);
    selectedNumber = int(m_selection.size());
    const auto isSelected = [&](qint64 videoId) { return selected.contains(videoId); };
    isSelectedAll = !selected.isEmpty() && std::ranges::all_of(allVideoIds(), isSelected);
}

void RecordEditor::didSelectRow(int row)
{
    const QVariant videoId = m_rows.rows().value(row).value("videoId");
    if (!videoId.isValid())
        return;
    QList<qint64> selection = m_selection;
    if (!selection.removeOne(videoId.toLongLong()))
        selection << videoId.toLongLong();
    select(selection);
}

void RecordEditor::selectAll()
{
    const QList<qint64> all = isSelectedAll ? QList<qint64>() : allVideoIds();
    if (all.isEmpty()) {                                // a tap on a row leaves the others in their places
        select({});
        return m_source->updateData();
    }
    select(all);
}

void RecordEditor::select(const QList<qint64> &videoIds)
{
    m_selection = videoIds;
    refreshSelectedNumber();
    if (videoIds.isEmpty())
        return;
    m_source->callOff();                                // a late answer would put other rows in their places
    isLoadFailed = m_source->hasFailed;
}

void RecordEditor::doDelete()
{
    if (m_selection.isEmpty())
        return;
    const char *const deleted = m_source->deletedNotification();
    if (m_source->isLocalData && !m_source->removeFromDevice(m_selection))
        return showToastWithMessage(this, "删除失败，请检查手机的剩余空间");
    const QList<qint64> videoIds = std::exchange(m_selection, {});
    if (m_source->isLocalData)
        return NotificationCenter::post(deleted, QVariant::fromValue(videoIds));
    // Goes on when the editor is closed.
    const QString who = text(UserInfoAccesser::getUserInfo()->uid);
    ask<JsonData>(m_source->removeFromAccount(videoIds), [=, self = QPointer(this), didDelete = m_didDelete](const auto &) {
        if (self)
            self->hideHUD();
        if (text(UserInfoAccesser::getUserInfo()->uid) != who)         // who may have taken the same films
            return;
        if (didDelete)
            didDelete(videoIds);
        NotificationCenter::post(deleted, QVariant::fromValue(videoIds));
    }, [=, self = QPointer(this)](const NoAnswer &why) {
        if (!self && !UserInfoAccesser::hasOtherUser(who))
            showToastWithMessage(&KeyWindow::shared(), refusalMessage(why));
        if (!self)
            return;
        self->hideHUD();
        showToastWithMessage(self, refusalMessage(why));
        self->m_selection = videoIds;
        self->unselectGone();
        self->refreshSelectedNumber();
        if (why.refusal)                                // the list may have changed meanwhile
            self->m_source->loadFromService();
    });
    showWithLabel("正在删除");
    refreshSelectedNumber();
}

void EditPlayRecordViewController::viewDidLoad()
{
    RecordEditor::viewDidLoad();
    m_source->updateData();
}

void EditFavoriteViewController::viewWillAppear(bool)
{
    m_source->updateData();
}
