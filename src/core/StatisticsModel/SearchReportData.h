#pragma once
#include "StatisticsModel/ReportRecord.h"

// What the search page reports.
class SearchReportData : public ReportRecord
{
    Q_GADGET
    RECORD(SearchReportData, ReportRecord)
public:
    QVariantMap reportDataToDictionary() const;         // `cid` goes out as "id"
};

class SearchRequestReportData : public SearchReportData // what was searched for
{
    Q_GADGET
    RECORD(SearchRequestReportData, SearchReportData)
    PRESET(act, "search")
    PRESET(input, "")                                   // typed before the search
    PRESET(has, "0")
    VALUE(suggest)                                      // the suggestion taken, and its place
    VALUE(suggestidx)
    PRESET(page, "1")
    VALUE(query)
    PRESET(_client, "mobile")
    PRESET(h, "0")
    PRESET(iscorr, "0")                                 // "1": the words were corrected
};

class SearchResultReportData : public SearchReportData  // what came back
{
    Q_GADGET
    RECORD(SearchResultReportData, SearchReportData)
    PRESET(act, "view")
    VALUE(lastquery)
    VALUE(query)
    VALUE(collcnt)
    VALUE(shortcnt)
    PRESET(_client, "mobile")
    VALUE(cids)                                         // "1,2,"
    VALUE(vids)
    VALUE(page)
};

class SearchResultClickReportData : public SearchReportData
{
    Q_GADGET
    RECORD(SearchResultClickReportData, SearchReportData)
    PRESET(act, "click")
    VALUE(query)
    VALUE(tp)
    VALUE(cid)
    VALUE(idx)
    PRESET(_client, "mobile")
    PRESET(isStar, "0")
    PRESET(recommend, "0")
    PRESET(liveshow, "0")
};
