#include "NewSearchViewController/Headers/HistoryData.h"
#include "NewSearchViewController/NewSearchViewController.h"

static const QVariant pullFailed = QStringLiteral("Error");

void NewSearchViewController::startTopRankOperation() { m_rankOperation.start(SearchRankJsonData::buildOperationWithDelegate(this)); }

// Nothing of the search before may land among its rows.
void NewSearchViewController::startSearchResultWithString(const QString &text, bool isCorr)
{
    setTabBarHidden(true);
    isLoading = true;
    HistoryData::saveLocalSearchHistory(text);
    for (RequestSlot *request : {&m_suggestOperation, &m_nextPageOperation, &m_gussLikeOperation})
        request->cancel();
    bottomRefreshView->didLoadComplete();
    m_resultJsonData = nullptr;
    m_resultOperation.start(SearchResult::buildOperation(this, text, isCorr ? QStringLiteral("1") : QStringLiteral("0")));
}

void NewSearchViewController::searchAgain()
{
    m_reports.searchRequestDataReportAgain(1, !m_resultIsCorr);
    if (fieldText().isEmpty())
        topRefreshView->didLoadComplete();
    else
        startSearchResultWithString(fieldText(), m_resultIsCorr);
}

void NewSearchViewController::continueSearchWithNoCorr()
{
    reportSearch(fieldText(), SearchReports::FromField, true);
    m_resultIsCorr = false;
    startSearchResultWithString(fieldText(), false);
}

void NewSearchViewController::cancelRequest()
{
    for (RequestSlot *request : {&m_suggestOperation, &m_resultOperation, &m_nextPageOperation, &m_rankOperation, &m_gussLikeOperation})
        request->cancel();
    isLoading = false;
    topRefreshView->didLoadComplete();
    bottomRefreshView->didLoadComplete();
}

void NewSearchViewController::didStartLoading(CustomPullToRefreshView *view)
{
    if (view == bottomRefreshView) {
        m_nextPageOperation.cancel();
        m_reports.searchRequestDataReportAgain(m_resultJsonData->pageCount + 1, !m_resultIsCorr);
        m_nextPageOperation.start(m_resultJsonData->buildNextPageOperation(m_resultOperation.operation(), this));
    } else if (m_state == Results) {
        searchAgain();
        isLoading = false;                              // the pulled view shows it
    } else {
        startTopRankOperation();
    }
}

void NewSearchViewController::didDownloadedJsonData(const std::shared_ptr<JsonHttpOperation> &sender, const QVariant &object,
                                                    const Error &error)
{
    const auto requests = {&m_rankOperation, &m_suggestOperation, &m_resultOperation, &m_nextPageOperation, &m_gussLikeOperation};
    if (std::ranges::none_of(requests, [&](const RequestSlot *request) { return request->accepts(sender); }))
        return;
    const auto reply = record<JsonData>(object);
    if (m_rankOperation.accepts(sender))
        rankRequestEnded(!reply || error || integer(reply->err_code) != 200);
    if (!reply || error)
        return requestFailed(m_resultOperation.accepts(sender));

    if (m_rankOperation.accepts(sender)) {
        ranksArrived(record<SearchRankJsonData>(object));
    } else if (m_resultOperation.accepts(sender)) {
        firstPageArrived(record<SearchResult>(object));
    } else if (m_nextPageOperation.accepts(sender)) {
        nextPageArrived(*record<SearchResult>(object));
    } else if (integer(reply->err_code) != 200) {
        return;
    } else if (const auto suggestions = record<Search>(object)) {
        showRows(nullptr, rowDataOf(suggestions->searchData()));
    } else if ((m_gussLikeJsonData = record<SearchGussLike>(object))) {
        const QVariantList guesses = rowDataOf(m_gussLikeJsonData->dataRecords());
        QVariantList threes;
        for (qsizetype first = 0; first < guesses.size(); first += 3)
            threes << QVariant(guesses.mid(first, 3));
        appendRows(threes);
        if (!guesses.isEmpty())
            SearchReports::getrRecommendUserWithData(*m_gussLikeJsonData);
    }
}

void NewSearchViewController::requestFailed(bool isFirstPage)
{
    if (bottomRefreshView->isHide())
        topRefreshView->didLoadComplete(pullFailed);
    else
        bottomRefreshView->didLoadComplete(pullFailed);
    if (!isFirstPage)
        return;
    isLoading = false;
    m_famous = nullptr;
    showRows(nullptr, {});
    addErrorResultView();
}

void NewSearchViewController::rankRequestEnded(bool isFailed)
{
    m_hasRankRequestEnded = true;
    isRankLoadFailed = isFailed;
    updateRankNotice();
}

void NewSearchViewController::updateRankNotice()
{
    isWithoutRanks = m_state == Home && m_hasRankRequestEnded && (!m_rankJsonData || m_rankJsonData->count() == 0);
}

void NewSearchViewController::ranksArrived(const std::shared_ptr<SearchRankJsonData> &reply)
{
    if (integer(reply->err_code) != 200)
        return topRefreshView->didLoadComplete(pullFailed);
    topRefreshView->didLoadComplete();
    if (!isPresent(reply->data))
        return;
    // The same ranks leave the list where the viewer has it.
    const bool isSame = m_rankJsonData && Archive::bytes(m_rankJsonData->data) == Archive::bytes(reply->data);
    m_rankJsonData = reply;
    if (m_state == Home && !isSame)
        showHome();
    if (reply->count() > 0)
        SearchReports::getRecommendHotWithList(*reply);
}

void NewSearchViewController::firstPageArrived(const std::shared_ptr<SearchResult> &reply)
{
    isLoading = false;
    topRefreshView->didLoadComplete();
    if (integer(reply->err_code) != 200)
        return addErrorResultView();
    m_resultJsonData = reply;
    const auto result = reply->dataRecord() ? reply->dataRecord() : std::make_shared<SearchResultData>();
    m_reports.searchResultViewDataReportWithData(*result, reply->pageCount, fieldText());
    m_famous = result->famous.get();

    const bool isFound = !result->hitDocs.all().isEmpty() || !result->famous->tablist.all().isEmpty();
    setState(isFound ? Results : NoResult);
    if (isFound) {
        QVariantMap correction;
        if (!text(result->qcorr).isEmpty())
            correction = {{"corrValue", text(result->qcorr)}, {"orignValue", fieldText()}};
        const bool hasStar = m_famous && m_famous->isHasFamousInfo();
        SearchResultHeaderView *header = nullptr;
        if (hasStar || !correction.isEmpty()) {
            header = new SearchResultHeaderView(hasStar ? m_famous : nullptr, correction, this);
            header->delegate = static_cast<SearchResultHeaderViewDelegate *>(this);
        }
        showRows(header, rowDataOf(result->hitDocs.all()));
    } else {
        showRows(new SearchNoResultHeaderView(fieldText(), this), {});
        NotificationCenter::post(QStringLiteral("NoSearchResultNotification"));
    }
    SearchReports::showSearchResultView(isFound);
}

void NewSearchViewController::nextPageArrived(const SearchResult &reply)
{
    if (integer(reply.err_code) != 200)
        return bottomRefreshView->didLoadComplete(pullFailed);
    const auto result = reply.dataRecord() ? reply.dataRecord() : std::make_shared<SearchResultData>();
    m_reports.searchResultViewDataReportWithData(*result, m_resultJsonData->pageCount, fieldText());
    m_isAllResultDataOver = result->hitDocs.all().isEmpty();
    appendRows(rowDataOf(result->hitDocs.all()));
    bottomRefreshView->didLoadComplete();
}

void NewSearchViewController::addErrorResultView()
{
    auto *panel = new SearchErrorResultView(this);
    panel->errorRestartRequest = [this] {
        removeErrorResultView();
        searchAgain();
    };
    replaceView(errorResultView, panel);
}

void NewSearchViewController::removeErrorResultView()
{
    replaceView<decltype(errorResultView), SearchErrorResultView>(errorResultView, nullptr);
}
