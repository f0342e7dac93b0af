/*
 * Loads play records or favourites and turns them into groups of rows. updateData() chooses the
 * service or the device's store; a load that is answered or fails ends in loaded(), which must be
 * set before the first load, as it is called unchecked. The subclasses translate replies in
 * groupsOf() and stored records in localGroups(). After a failure, isLocalData and m_ticket decide
 * whether the groups already held may stay.
 */
#include "UserPages/Records/RecordSource.h"
#include "PlayRecords/LocalStores.h"
#include "PlayRecords/UntoldRecords.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "UIHelpper/Alerts/Toast.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "platform/Clock.h"
#include <ranges>

QString progressText(const UserPlayRecordVideo &record)
{
    // The end flag alone isn't enough: play time and duration must be present too.
    if (isPresent(record.playTime) && isPresent(record.duration) && flag(record.isEnd))
        return "已看完";
    const qint64 seconds = integer(record.playTime);
    // Whole minutes, rounded down: 750 seconds give 12 minutes, 60 give 1, and 59 give the text
    // for less than a minute.
    return seconds >= 60 ? QStringLiteral("观看至%1分钟").arg(seconds / 60) : "观看不足1分钟";
}

QString deviceIconOf(const UserPlayRecordVideo &record)
{
    const QString from = text(record.from);
    return from == "pad" || from == "phone" ? from + "-icon" : "computer-icon";
}

void RecordSource::updateData()
{
    if (UserInfoAccesser::isLogin())
        return loadFromService();
    // A request begun while a user was signed in is cancelled, so that its answer can't replace
    // the local rows.
    m_request.cancel();
    hasFailed = false;
    loadLocalData();
}

void RecordSource::loadLocalData()
{
    groups = localGroups();
    isLocalData = true;
    loaded();
}

void RecordSource::drop(const Notification &deleted)
{
    const auto videoIds = deleted.object.value<QList<qint64>>();
    for (Group &group : groups)
        group.rows.removeIf([&](const QVariantMap &row) { return videoIds.contains(row["videoId"].toLongLong()); });
    // Groups left empty go as well, so that no title stands without rows. The last deletion may
    // leave no groups at all, so readers can't count on a first one.
    groups.removeIf([](const Group &group) { return group.rows.isEmpty(); });
    loaded();
}

bool RecordSource::haveData() const
{
    return std::ranges::any_of(groups, [](const Group &group) { return !group.rows.isEmpty(); });
}

void RecordSource::loadFromService()
{
    // The ticket is taken when the request starts, so m_ticket names the user who asked, even if
    // another has signed in before the answer.
    m_request.ask(buildListOperation(), [this, ticket = UserInfoAccesser::getUserTicket()](const auto &reply) {
        groups = groupsOf(reply->data);
        isLocalData = hasFailed = false;
        m_ticket = ticket;
        loaded();
    }, [this](const NoAnswer &why) {
        // A refused ticket counts as being signed out: the device's records are then the right
        // ones to show, and hasFailed stays false.
        const bool isGuest = why.refusal && why.refusal->refusesTicket();
        hasFailed = UserInfoAccesser::isLogin() && !isGuest;
        // Refused for another reason: the groups stay as they were, and hasFailed tells the page.
        if (why.refusal && !isGuest)
            return loaded();
        // Without an answer, rows stay only if they came from the service for the user who is
        // signed in now. Otherwise one user could see another's records.
        if (!why.refusal && !isLocalData && haveData() && m_ticket == UserInfoAccesser::getUserTicket()) {
            if (!why.isToldAlready)
                showToastWithMessage(&KeyWindow::shared(), "加载失败，请稍后再试");
            return loaded();                            // what is there stays
        }
        loadLocalData();
        if (!why.isToldAlready && !why.refusal && UserInfoAccesser::isLogin() && haveData())       // they must not pass for the account's
            showToastWithMessage(&KeyWindow::shared(), "加载失败，只显示本机的记录");
    }, [this] { updateData(); });
}

namespace {

template<class Store> bool removeFrom(Store &store, const QList<qint64> &videoIds)
{
    return store.saveChange([&] {                       // at once, as the program may end at any time
        for (const qint64 videoId : videoIds)
            store.removeObjectForKey(QString::number(qint32(videoId)));
    });
}

QVariantMap listed(const QList<qint64> &videoIds)
{
    // The ids travel as one parameter: 3, 8 and 15 become "3,8,15".
    QStringList ids;
    for (const qint64 videoId : videoIds)
        ids << QString::number(videoId);
    return {{"videoId", ids.join(',')}};
}

class PlayRecordSource : public RecordSource
{
    static QVariantMap rowOf(const UserPlayRecordVideo &video)
    {
        return {{"videoId", integer(video.videoId)}, {"title", text(video.title)}, {"time", text(video.time)},
                {"image", deviceIconOf(video)}};
    }
    const char *deletedNotification() const override { return playRecordsDeletedNotification; }
    bool removeFromDevice(const QList<qint64> &videoIds) override { return removeFrom(ZodeRIPlayRecords::singleton(), videoIds); }
    OperationPtr removeFromAccount(const QList<qint64> &videoIds) const override
    {
        forgetUntold(Untold::Place, videoIds);
        return UserPlayRecordRemoveConn::buildOperation(listed(videoIds));
    }
    OperationPtr buildListOperation() const override { return UserPlayRecordConn::buildOperation(); }
    QList<Group> groupsOf(const QVariant &data) const override
    {
        QList<Group> found;
        for (const auto &group : records<UserPlayRecordData>(data)) {
            found << Group{text(group->typeName), {}};
            for (const auto &video : group->videos.all())
                found.last().rows << rowOf(*video);
        }
        return found;
    }
    QList<Group> localGroups() const override
    {
        const auto stored = ZodeRIPlayRecords::singleton().getDataWithType<UserPlayRecordVideo>();
        // An empty store gives no groups rather than three empty days.
        if (stored.isEmpty())
            return {};
        QList<Group> days{{"今天", {}}, {"一周内", {}}, {"更早", {}}};
        const qint64 today = Clock::dateTime().date().startOfDay().toSecsSinceEpoch();
        // Reversed, so that what the store returns last comes first within its day.
        for (const auto &video : stored | std::views::reverse) {
            if (!isPresent(video->saveTime))
                continue;
            const qint64 saved = integer(text(video->saveTime).trimmed());
            // rowOf() shows the time field, so a local record gets its progress text there.
            video->time = progressText(*video);
            // 604800 seconds are seven days, counted back from the start of today. A record saved
            // three days before that is 259200 seconds back and goes to index 1; one saved exactly
            // at the start of today goes there too, as the comparison is strict.
            days[saved > today ? 0 : saved > today - 604800 ? 1 : 2].rows << rowOf(*video);
        }
        return days;
    }
};

class FavoriteSource : public RecordSource
{
    static QVariantMap rowOf(const UserFavoritesData &video, const QString &time)
    {
        return {{"videoId", integer(video.videoId)}, {"title", text(video.name)}, {"time", time}, {"image", text(video.image)}};
    }
    const char *deletedNotification() const override { return "FavoritesDeleted"; }
    bool removeFromDevice(const QList<qint64> &videoIds) override { return removeFrom(ZodeRIMyFavorites::singleton(), videoIds); }
    OperationPtr removeFromAccount(const QList<qint64> &videoIds) const override
    {
        forgetUntold(Untold::Favorite, videoIds);
        return UserFavoritesRemoveConn::buildOperation(listed(videoIds));
    }
    OperationPtr buildListOperation() const override { return UserFavoritesConn::buildOperation(); }
    QList<Group> groupsOf(const QVariant &data) const override
    {
        // There is one group even without favourites, so haveData() has to look at the rows and
        // not at the number of groups.
        Group all;
        for (const auto &video : records<UserFavoritesData>(data))
            all.rows << rowOf(*video, text(video->favoriteTime));
        return {all};
    }
    QList<Group> localGroups() const override
    {
        Group all;
        for (const auto &video : ZodeRIMyFavorites::singleton().getDataWithType<UserFavoritesData>()) {
            const QString time = isPresent(video->favoriteTime) ? video->returnUploadTime() : QString();
            // Prepending reverses the store's order, as the reversed view does for play records.
            all.rows.prepend(rowOf(*video, time.isEmpty() ? "未知" : time));
        }
        return {all};
    }
};

}

std::unique_ptr<RecordSource> makePlayRecordSource() { return std::make_unique<PlayRecordSource>(); }
std::unique_ptr<RecordSource> makeFavoriteSource() { return std::make_unique<FavoriteSource>(); }
