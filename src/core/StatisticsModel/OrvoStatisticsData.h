#pragma once
#include "StatisticsModel/ReportRecord.h"

// One change of state in a play.
class BasePlayData : public ReportRecord
{
    Q_GADGET
    RECORD(BasePlayData, ReportRecord)
    VALUE(time)
    PRESET(td, 0)
    VALUE(ra)                                           // the reason
    VALUE(act)                                          // the state
    PRESET(ct, 0)                                       // the position
    PRESET(et, 0)                                       // where a seek goes
    PRESET(idx, 0)                                      // its place in the list when it was added, from 1
public:
    BasePlayData() = default;
    BasePlayData(const QString &act, int position);     // now
};

// One play of one video, from opening to stop. Players fill it as they learn; OrvoStatisticsConn reports it.
class OrvoStatisticsData : public ReportRecord
{
    Q_GADGET
    RECORD(OrvoStatisticsData, ReportRecord)
    PRESET(idx, 0)                                      // counts heartbeats
    VALUE(act)                                          // "aplay" at the start, "play" at the end, "heartbeat"
    VALUE(bid)                                          // the family of reports, "2.1.1"
    VALUE(ref)
    VALUE(ch)
    VALUE(suuid)                                        // new for every play
    VALUE(url)                                          // where the stream was asked for
    VALUE(vid)
    VALUE(sovid)
    VALUE(plid)
    VALUE(soplid)
    VALUE(cid)
    VALUE(pver)                                         // of the player kit
    VALUE(tid)
    VALUE(purl)                                         // the stream
    VALUE(ap)
    VALUE(pt)
    VALUE(pay)
    VALUE(lid)
    VALUE(def)
    VALUE(istry)
    VALUE(isrc)
    VALUE(cdnip)
    VALUE(rcsrc)
    VALUE(fpn)                                          // the page the viewer came from, and its id
    VALUE(fpid)
public:
    QList<BasePlayData> playDataArray;                  // oldest first; one entry for a state at a position

    // 0 "md", 1 "load", 2 "play", 3 "pause", 4 "resume", 5 "buffer_start", 6 "buffer_end", 7 "drag", 8 "stop"
    enum State { Opened, Loading, FirstPlay, Paused, Resumed, BufferStart, BufferEnd, Sought, Stopped };
    void stateChangedTo(int state, int position) { stateChangedTo(state, position, 0, QStringLiteral("")); }
    void stateChangedTo(int state, int position, const QString &reason) { stateChangedTo(state, position, 0, reason); }
    void stateChangedTo(int state, int position, int target, const QString &reason);
    void addPlayData(BasePlayData entry);               // replaces one of the same state and position, at the end
};

// The counters of one ad phase.
class OrvoADInfo : public ReportRecord
{
    Q_GADGET
    RECORD(OrvoADInfo, ReportRecord)
    VALUE(act)
    PRESET(apit, 0)                                     // seconds since it began
    PRESET(adnum, 0)
    VALUE(adstime)                                      // the durations, "15,30,"
    PRESET(adno, 0)                                     // the ad on display
    PRESET(adtt, 0)                                     // seconds of ads played
};
