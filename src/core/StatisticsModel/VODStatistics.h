#pragma once
#include "StatisticsModel/ReportRecord.h"

// How a film or an episode plays. The controller keeps one of each kind for a play; `idx` counts its reports.
class VODStatistics : public ReportRecord
{
    Q_GADGET
    RECORD(VODStatistics, ReportRecord)
    VALUE(pay)
    VALUE(def)
    VALUE(sid)
    VALUE(act)
    VALUE(vid)
    VALUE(plid)
    VALUE(ct)                                           // seconds
    VALUE(cid)
    PRESET(idx, 0)
    VALUE(istry)                                        // 1 in the free part of a paid video
    PRESET(pt, 0)
    VALUE(cf)                                           // a full episode
    VALUE(vts)                                          // the video's length
    VALUE(bdid)
    VALUE(ap)
    VALUE(suuid)
public:
    VODStatistics();
};

// Sent 15, 45 and 60 seconds into a play, then every 120.
class HeartbeatStatistics : public VODStatistics
{
    Q_GADGET
    RECORD(HeartbeatStatistics, VODStatistics)
    VALUE(ht)
public:
    HeartbeatStatistics() { act = QStringLiteral("hb"); }
    int getHeartbeatPoint() const;                      // the seconds at which the next one is due
    static int getHTWithHeartbeat(int seconds);         // their code in `ht`
};

// Sent when a stall is over.
class BufferEndStatistics : public VODStatistics
{
    Q_GADGET
    RECORD(BufferEndStatistics, VODStatistics)
    VALUE(td)                                           // milliseconds
    VALUE(bftype)
public:
    BufferEndStatistics() { act = QStringLiteral("buffer"); }
};
