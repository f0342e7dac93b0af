#include "NewSearchViewController/Headers/HistoryData.h"
#include "NewSearchViewController/NewSearchViewController.h"

void NewSearchViewController::startTopRankOperation()
{
    if (m_state == Home && !m_rankJsonData && topRefreshView->isHide()) {
        isLoading = true;
        m_hasRankRequestEnded = false;
        updateRankNotice();
    }
    m_rankOperation.askTillAnswered(SearchRankJsonData::buildOperation, [this](const auto &reply) {
        rankRequestEnded(false);
        ranksArrived(reply);
    }, [this](const NoAnswer &why) {
        if (why.isToldAlready)
            return;
        rankRequestEnded(true);
        if (isWithoutRanks)                             // the page says it
            topRefreshView->didLoadComplete();
        else
            pullDidFail();
    });
}

// Nothing of the search before may land among its rows.
void NewSearchViewController::startSearchResultWithString(const QString &text, bool isCorr)
{
    m_resultIsCorr = isCorr;
    setTabBarHidden(true);
    isLoading = true;
    HistoryData::saveLocalSearchHistory(text);
    m_suggestOperation.cancel();
    m_nextPageOperation.cancel();
    m_gussLikeOperation.cancel();
    bottomRefreshView->didLoadComplete();
    askForResult(text);
}

void NewSearchViewController::askForResult(const QString &text)
{
    m_resultOperation.ask(SearchResult::buildOperation(text, m_resultIsCorr ? QStringLiteral("1") : QStringLiteral("0")),
                          [this](const auto &reply) { firstPageArrived(reply); },
                          [this, before = std::exchange(m_resultJsonData, nullptr)](const NoAnswer &why) {
        if (!why.isToldAlready)
            firstPageFailed(before);
    }, [=, this] {
        if (errorResultView)
            askForResult(text);
    });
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
    startSearchResultWithString(fieldText(), false);
}

void NewSearchViewController::cancelRequest()
{
    m_rankOperation.cancel();
    m_suggestOperation.cancel();
    m_resultOperation.cancel();
    m_nextPageOperation.cancel();
    m_gussLikeOperation.cancel();
    isLoading = false;
    topRefreshView->didLoadComplete();
    bottomRefreshView->didLoadComplete();
}

void NewSearchViewController::didStartLoading(CustomPullToRefreshView *view)
{
    if (view == bottomRefreshView) {
        m_reports.searchRequestDataReportAgain(m_resultJsonData->pageCount + 1, !m_resultIsCorr);
        m_nextPageOperation.ask(m_resultJsonData->buildNextPageOperation(m_resultOperation.operation()),
                                [this](const auto &reply) { nextPageArrived(*reply); }, [this](const auto &) { pullDidFail(); });
    } else if (m_state == Results) {
        searchAgain();
        isLoading = false;                              // the pulled view shows it
    } else {
        startTopRankOperation();
    }
}

void NewSearchViewController::pullDidFail()
{
    (bottomRefreshView->isHide() ? topRefreshView : bottomRefreshView)->didLoadComplete(QStringLiteral("Error"));
}

void NewSearchViewController::firstPageFailed(const std::shared_ptr<SearchResult> &before)
{
    isLoading = false;
    const bool isPulled = !topRefreshView->isHide();
    pullDidFail();
    if (isPulled && before) {                           // what is there stays
        m_resultJsonData = before;
        return;
    }
    m_famous = nullptr;
    showRows(nullptr, {});
    addErrorResultView();
}

void NewSearchViewController::rankRequestEnded(bool isFailed)
{
    isLoading = false;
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
    removeErrorResultView();
    topRefreshView->didLoadComplete();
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
    const auto result = reply.dataRecord() ? reply.dataRecord() : std::make_shared<SearchResultData>();
    m_reports.searchResultViewDataReportWithData(*result, m_resultJsonData->currentPage(), fieldText());
    m_isAllResultDataOver = result->hitDocs.all().isEmpty();
    appendRows(rowDataOf(result->hitDocs.all()));
    bottomRefreshView->didLoadComplete();
}

void NewSearchViewController::guessesArrived(const std::shared_ptr<SearchGussLike> &reply)
{
    m_gussLikeJsonData = reply;
    const QVariantList guesses = rowDataOf(reply->dataRecords());
    QVariantList threes;
    for (qsizetype first = 0; first < guesses.size(); first += 3)
        threes << QVariant(guesses.mid(first, 3));
    appendRows(threes);
    if (!guesses.isEmpty())
        SearchReports::getrRecommendUserWithData(*reply);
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
