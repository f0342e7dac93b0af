#include "BarrageLoader/NewBarrageDataManager.h"
#include "NetworkModel/JsonHttpOperation.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "ServiceApi/UserInfoData.h"
#include "platform/Clock.h"
#include "platform/Log.h"
#include "platform/RunLoop.h"

NewBarrageDataManager::NewBarrageDataManager(qint64 videoId, const QString &videoType, const QString &videoName, QObject *parent)
    : QObject(parent), m_videoId(QString::number(videoId)), m_videoType(videoType), m_videoName(videoName)
{
    initBarrageLoader();
}

void NewBarrageDataManager::initBarrageLoader()
{
    m_barrageLoader = std::make_unique<BarrageLoader>(m_videoId);
    m_barrageLoader->delegate = this;
    const QString video = QStringLiteral("videoId=%1,videoType=%2").arg(m_videoId, m_videoType);
    m_barrageLoader->getTokenWithUUID(
        text(UserInfoAccesser::getUserInfo()->uuid), m_videoType,
        [video](const BarrageAuthToken &) { LogInfo("BarrageDataManager|", "getTokenSuccess: " + video); },
        [video](const Error &) { LogInfo("BarrageDataManager|", "getTokenFailed: " + video); });
}

void NewBarrageDataManager::removeBarrageLoader()
{
    DelayedCalls::cancel(this);
    m_barrageLoader.reset();
}

// Receiving

static std::optional<NewBarrageData> convertLiveBody(const BarrageLiveBody &body)
{
    NewBarrageData data;
    data.type = integer(body.type);
    if (data.type == 3 && integer(body.productId) != 1)
        return {};
    if (data.type == 0 || data.type == 1 || data.type == 3) {
        data.title = text(data.type == 3 ? body.tip : body.barrageContent);
        data.userLevel = integer(body.userLevel);
    }
    if (data.type == 1 && data.userLevel == 0)
        data.userLevel = 0xFFFFFFA;
    data.iconUrl = text(body.avatar);
    data.barrageTime = text(body.createTime);
    data.isVip = integer(body.isVip);
    return data;
}

void NewBarrageDataManager::didReceiveMessage(BarrageLoader *, const QList<std::shared_ptr<BarrageLiveBody>> &bodies)
{
    const QString mine = m_filterMine ? text(UserInfoAccesser::getUserInfo()->uuid) : QString();
    for (const auto &body : bodies) {
        if (mine.isEmpty() || text(body->uuid) != mine)
            dealWithBarrageBody(*body);
    }
}

void NewBarrageDataManager::dealWithBarrageBody(const BarrageLiveBody &body)
{
    std::optional<NewBarrageData> data = convertLiveBody(body);
    if (!data || data->userLevel > 0xFFFFFFF)
        return;
    const auto list = m_levels.begin() + (data->userLevel > 0x3FFFFFF) + (data->userLevel > 0x7FFFFFF);
    list->push_front(std::move(*data));
    if (list->size() <= 100)
        return;
    // The oldest stays first in line, unless a lower list has something to show.
    const bool isLowerWaiting = std::any_of(m_levels.begin(), list, [](const Level &lower) { return !lower.empty(); });
    list->erase(list->end() - (isLowerWaiting ? 1 : 2));
}

std::optional<NewBarrageData> NewBarrageDataManager::barrageShouldToAdd(bool remove)
{
    NewBarrageData picked;
    for (Level &list : m_levels) {
        if (list.empty())
            continue;
        picked = list.back();
        if (remove)
            list.pop_back();
    }
    return picked.title.isEmpty() ? std::nullopt : std::optional(picked);
}

bool NewBarrageDataManager::isBarrageOverTime(const QString &time) const
{
    if (time.isEmpty())
        return true;
    const auto now = qint64(Clock::now());
    if (integer(time) > now - 6)
        return false;
    LogInfo("BarrageTimeOver|", QStringLiteral("BarrageTimeOver: videoId=%1,time:%2,nowTime:%3").arg(m_videoId, time, QString::number(now)));
    return true;
}

// Sending

void NewBarrageDataManager::sendBarrageWithMessage(const QString &message, const Call &failed)
{
    BarrageLiveWriteData comment;
    comment.uuid = UserInfoAccesser::getUserInfo()->uuid;
    comment.ticket = UserInfoAccesser::getUserTicket();
    comment.channel = "live";
    comment.videoId = m_videoId;
    comment.category = m_videoType;
    comment.barrageContent = message;
    comment.pos = 0;
    comment.device = "phone";
    comment.videoName = m_videoName;
    if (m_barrageLoader)
        m_barrageLoader->writeBarrage(comment, failed);

    m_filterMine = true;
    DelayedCalls::cancel(this, "disableFilterMine");
    DelayedCalls::after(20, this, "disableFilterMine", [this] { m_filterMine = false; });
}

void NewBarrageDataManager::didWriteMessageSuccess(BarrageLoader *, const BarrageLiveWriteResponse &)
{
    LogInfo("BarrageDataManager|", "WriteMessageSuccess: videoId=" + m_videoId);
}

void NewBarrageDataManager::didWriteMessageFailed(BarrageLoader *, const Error &error)
{
    LogInfo("BarrageDataManager|", QStringLiteral("WriteMessageFailed: videoId=%1,errorMsg:%2").arg(m_videoId, error.description));
    if (error.code > 0 && JsonHttpOperation::ticketRefused)     // by the service, perhaps as the sign-in is over
        JsonHttpOperation::ticketRefused();
}
