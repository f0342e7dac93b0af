/*
 * Keeps the state that ties the reports of one search together, while clicks, recommendations and
 * page views are static and keep nothing. Call `searchDataReportWithTitle` before
 * `searchRequestDataReportAgain`, which changes only the page and the correction flag and sends
 * the rest as it stands.
 */
#pragma once
#include "ServiceApi/Search.h"
#include "StatisticsModel/SearchReportData.h"

// What the statistics hear of searches. `typed` is always what stands in the field.
class SearchReports
{
public:
    enum { FromHistory = -1, FromField = 0 };           // any other index is a suggestion's, from 1
    void searchDataReportWithTitle(const QString &title, int index, bool isUncorrected, const QString &typed, bool hadRows);
    void searchRequestDataReportAgain(qint64 page, bool isUncorrected);
    void searchResultViewDataReportWithData(const SearchResultData &result, qint64 page, const QString &typed);
    // `Hit` has no flag of its own in the click report: it leaves star, recommend and live at "0".
    enum ClickPosition { Hit = 0, Star = 1, Recommend = 2, Live = 3 };
    static void searchResultViewClickWithQwid(const QString &qwid, int index, int tp, ClickPosition position, const QString &typed);

    static void getRecommendHotWithList(const SearchRankJsonData &reply);
    static void recommendHotWithList(const SearchRankJsonData &reply, const QList<std::shared_ptr<TemplateData>> &list, int index);
    static void getrRecommendUserWithData(const SearchGussLike &reply);
    static void recommendUserWithData(const SearchGussLike &reply, const SearchGussLikeDataItem &video);

    static void showSearchResultView(bool isFound);
    static void backtoSearchView();
private:
    SearchRequestReportData m_request;
    SearchResultReportData m_result;
};
