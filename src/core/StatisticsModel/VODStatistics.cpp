/*
 * Fills in the session and times the heartbeats by the number already sent: with `idx` 1 the next
 * is due at 45, whose code is 4.
 */
#include "StatisticsModel/VODStatistics.h"
#include "StatisticsModel/StatisticsModel.h"

VODStatistics::VODStatistics() : sid(StatisticsModel::sessionId()) {}

int HeartbeatStatistics::getHeartbeatPoint() const
{
    const qint64 sent = integer(idx);
    return sent < 1 ? 15 : sent == 1 ? 45 : sent == 2 ? 60 : 120;
}

int HeartbeatStatistics::getHTWithHeartbeat(int seconds)
{
    return seconds == 15 ? 3 : seconds == 45 ? 4 : seconds == 60 ? 5 : 6;
}

#include "moc_VODStatistics.cpp"
