#pragma once
#include "StatisticsModel/ReportRecord.h"

// What happened to an ad. The first three travel as the object of "ADMonitorNotification"; the counters are sent by
// the ad player. An ad is known by the parameter "sp" of its tracking addresses, a list of texts or QUrls.

void postADMonitorRecord(const std::shared_ptr<ReportRecord> &record);

class ADMonitorStatisticsData : public ReportRecord     // a request for ads
{
    Q_GADGET
    RECORD(ADMonitorStatisticsData, ReportRecord)
    PRESET(ty, "e")
    VALUE(v)                                            // video
    VALUE(ci)                                           // collection
    VALUE(b)                                            // position: "4580" in the player, "4880" at launch
    VALUE(s)
    VALUE(rs)                                           // "0" for a usable reply, else "1"
    VALUE(l)                                            // all ads of the reply, "A|B"
    VALUE(td)                                           // milliseconds
    VALUE(req)
public:
    void setAdListWithArray(const QVariant &addresses); // adds to `l`
};

class ADItemStatisticsData : public ReportRecord        // one ad
{
    Q_GADGET
    RECORD(ADItemStatisticsData, ReportRecord)
    VALUE(v)
    VALUE(ci)
    VALUE(b)
    VALUE(s)
    VALUE(cp)
    VALUE(c)
    VALUE(ct)                                           // milliseconds of playback
    VALUE(o)                                            // its index; empty for the first
public:
    void setAdListWithArray(const QVariant &addresses); // the first that tells gives `s`, `cp` and `c`
};

class ADEventStatisticsData : public ADItemStatisticsData
{
    Q_GADGET
    RECORD(ADEventStatisticsData, ADItemStatisticsData)
    PRESET(ty, "p")
    VALUE(e)                                            // the event's name
public:
    ADEventStatisticsData();
};

class ADExceptionStatisticsData : public ADItemStatisticsData
{
    Q_GADGET
    RECORD(ADExceptionStatisticsData, ADItemStatisticsData)
    VALUE(code)
    VALUE(url)
    VALUE(errorMsg)
};

class ADPlayEventStatisticsData : public ReportRecord   // the counters of ad playback
{
    Q_GADGET
    RECORD(ADPlayEventStatisticsData, ReportRecord)
    VALUE(d)
    VALUE(u)
    VALUE(net)
    PRESET(os, "iPhone")
    VALUE(version)
    PRESET(mf, "Apple")
    VALUE(mod)
    VALUE(app)
    VALUE(ts)
    PRESET(pt, "rida")
    VALUE(pv)
    VALUE(cache)
    VALUE(proxy)
    VALUE(ext)
    PRESET(adtype, 0)                                   // pre-roll or mid-roll
    PRESET(start, 0)
    PRESET(cp0, 0)
    PRESET(cp1, 0)
    PRESET(cp2, 0)
    PRESET(cp3, 0)
    PRESET(error, 0)
public:
    ADPlayEventStatisticsData();
    void clearEvent();                                  // the counters, after each send
};
