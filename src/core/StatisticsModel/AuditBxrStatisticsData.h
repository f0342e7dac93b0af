#pragma once
#include "StatisticsModel/ReportRecord.h"

// A purchase in three steps: what made the viewer think of it, the order, and what became of it.

class AuditBxrBase : public ReportRecord
{
    Q_GADGET
    RECORD(AuditBxrBase, ReportRecord)
    PRESET(bid, "2.1.1")
    VALUE(pix)                                          // the screen in points, "375*667"
    VALUE(act)
    PRESET(vid, "0")
    PRESET(sovid, "0")
    VALUE(plid)
    VALUE(cid)
    VALUE(pagename)                                     // the short code of the page
    VALUE(ext1)
    VALUE(ext2)
    VALUE(ext3)
    VALUE(ext4)
    VALUE(ext5)
public:
    AuditBxrBase();
};

class AuditBxrStatisticsData : public AuditBxrBase      // the entrance; `act` is "vip" or "buy"
{
    Q_GADGET
    RECORD(AuditBxrStatisticsData, AuditBxrBase)
    VALUE(soplid)
    VALUE(lcid)                                         // the video id of a live stream
    PRESET(isad, "0")                                   // "1" while an ad was playing
    VALUE(pt)
    PRESET(def, "1")
    PRESET(pver, "1.0.0")
public:
    // Reports it, and leaves in the user defaults what the order's report will say of it, but for `differences`.
    void postAsEntrance(const QVariantMap &differences = {}) const;
};

class AuditBxrOrderStatisticsData : public AuditBxrBase
{
    Q_GADGET
    RECORD(AuditBxrOrderStatisticsData, AuditBxrBase)
    VALUE(p)
    PRESET(pp, "0")
    VALUE(c)
    VALUE(o)
    VALUE(source)                                       // the page code of the entrance
    VALUE(lcid)
    PRESET(mcc, "0")
    PRESET(isad, "0")
public:
    AuditBxrOrderStatisticsData() { act = QStringLiteral("order"); }
};

class AuditBxrResultStatisticsData : public AuditBxrBase
{
    Q_GADGET
    RECORD(AuditBxrResultStatisticsData, AuditBxrBase)
    VALUE(r)
    VALUE(o)
public:
    AuditBxrResultStatisticsData() { act = QStringLiteral("result"); }
};
