/*
 * Fills in report records for searches, results, clicks and recommendations and passes them to
 * `OrvoStatisticsConn`. A new search rebuilds `m_request`, which later pages send again with
 * another page number, while `m_result` carries the previous query over into the next result
 * report. The recommendation reports share one template that joins the video ids and adds the
 * reply's own ids; a tap puts its position on top.
 */
#include "NewSearchViewController/SearchReports.h"
#include "StatisticsModel/OrvoStatisticsConn.h"

static QString oneOrZero(bool isSo) { return isSo ? QStringLiteral("1") : QStringLiteral("0"); }

void SearchReports::searchDataReportWithTitle(const QString &title, int index, bool isUncorrected, const QString &typed, bool hadRows)
{
    // Starting from an empty record keeps the suggestion fields of an earlier search out of this
    // one.
    m_request = {};
    m_request.has = oneOrZero(hadRows && !isUncorrected);
    m_request.h = oneOrZero(index == FromHistory);
    // Index 3 sends the title as `suggest` and "3" as `suggestidx`; for 0 (field) and -1 (history)
    // both stay unset.
    if (index > FromField) {
        m_request.suggest = title;
        m_request.suggestidx = QString::number(index);
    }
    m_request.query = title;
    m_request.input = isUncorrected ? QStringLiteral("") : typed;
    // The first page goes out through the same method as later ones, so `m_request` must be
    // complete by now.
    searchRequestDataReportAgain(1, isUncorrected);
}

void SearchReports::searchRequestDataReportAgain(qint64 page, bool isUncorrected)
{
    m_request.iscorr = oneOrZero(isUncorrected);
    m_request.page = QString::number(page);
    OrvoStatisticsConn::buildSearchReportWithData(m_request);
}

void SearchReports::searchResultViewDataReportWithData(const SearchResultData &result, qint64 page, const QString &typed)
{
    QString cids = QStringLiteral(""), vids = cids;
    for (const auto &tab : result.famous->tablist.all())
        for (const auto &video : tab->videos.all())
            cids += text(video->qwid) + u',';
    // Hits with layout 5 go to `vids` and the others join the star's videos in `cids`. Each id is
    // followed by a comma, the last one too: 11 and 12 give "11,12,".
    for (const auto &hit : result.hitDocs.all())
        (integer(hit->layoutId) == 5 ? vids : cids) += text(hit->qwid) + u',';
    // The old query moves to `lastquery` as the new one takes its place. After "a", a report for
    // "b" has "a" as `lastquery`; a second page of "b" then has "b" in both.
    m_result.lastquery = std::exchange(m_result.query, typed);
    m_result.shortcnt = "0";
    m_result.cids = cids;
    m_result.vids = vids;
    m_result.collcnt = QString::number(integer(result.total));
    m_result.page = QString::number(page);
    OrvoStatisticsConn::buildSearchReportWithData(m_result);
}

void SearchReports::searchResultViewClickWithQwid(const QString &qwid, int index, int tp, ClickPosition position, const QString &typed)
{
    SearchResultClickReportData click;
    click.idx = QString::number(index);
    click.cid = qwid.isEmpty() ? QStringLiteral("") : qwid;
    click.query = typed;
    click.tp = QString::number(tp);
    click.isStar = oneOrZero(position == Star);
    click.recommend = oneOrZero(position == Recommend);
    click.liveshow = oneOrZero(position == Live);
    OrvoStatisticsConn::buildSearchReportWithData(click);
}

template<class Reply, class Videos>
static void reportRecommendation(const char *act, const Reply &reply, const Videos &videos, QVariantMap report = {})
{
    QString ids;
    for (const auto &video : videos)
        ids += text(video->videoId) + u',';
    // Inserting a map overwrites equal keys, so the common entries would win over those of a tap.
    report.insert({{"act", act}, {"rcdata", ids}, {"region", 6}, {"reqid", text(reply.reqid)}, {"ver", text(reply.ver)}});
    OrvoStatisticsConn::buildRecommendWithDic(report);
}

static QVariantMap recommendationTap(const QVariant &videoId, qsizetype position)
{
    return {{"hitid", text(videoId)}, {"pos", QString::number(position)}, {"videoid", ""}};
}

void SearchReports::getRecommendHotWithList(const SearchRankJsonData &reply)
{
    QList<std::shared_ptr<TemplateData>> tiles;
    // Other sections of the reply are left out of the ids.
    for (const auto &section : reply.dataRecords())
        if (text(section->type) == QLatin1String("searchRank"))
            tiles += section->templateData.all();
    reportRecommendation("hotpv", reply, tiles);
}

void SearchReports::recommendHotWithList(const SearchRankJsonData &reply, const QList<std::shared_ptr<TemplateData>> &list, int index)
{
    // Positions count from 1, so index 0 is reported as "1". `index` must lie within `list`.
    reportRecommendation("recommend_hot", reply, list, recommendationTap(list[index]->videoId, index + 1));
}

void SearchReports::getrRecommendUserWithData(const SearchGussLike &reply) { reportRecommendation("userpv", reply, reply.dataRecords()); }

void SearchReports::recommendUserWithData(const SearchGussLike &reply, const SearchGussLikeDataItem &video)
{
    const auto guesses = reply.dataRecords();
    // The search runs from the end and stops at 1 if nothing matches: for ids 5, 7, 7, a tap on 7
    // gives 3 and one on 9 gives 1. An empty list gives 0.
    qsizetype position = guesses.size();                // of the last one with its id
    while (position > 1 && integer(guesses[position - 1]->videoId) != integer(video.videoId))
        --position;
    reportRecommendation("recommend_user", reply, guesses, recommendationTap(video.videoId, position));
}

void SearchReports::showSearchResultView(bool isFound)
{
    OrvoStatisticsConn::postPageViewStatisticsWithNumber(QStringLiteral("19"), oneOrZero(isFound), {}, {}, QStringLiteral(""));
}

void SearchReports::backtoSearchView() { OrvoStatisticsConn::postPageViewStatisticsWithNumber(QStringLiteral("2"), {}, {}, {}, QStringLiteral("")); }
