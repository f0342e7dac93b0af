/*
 * Declares the search page as one list that changes its contents with `m_state`. Words reach it
 * trimmed through `fieldText()`. Five `Ask` members keep the requests for ranks, suggestions, the
 * first page, later pages and guesses apart, and most of their replies come in through methods
 * named for what arrived. What the list shows is held twice, as cell objects in `m_cells` and as
 * their data in `m_rowData`. The delegate bases are private, so only the class itself can hand the
 * page out as one of those delegates.
 */
#pragma once
#include "NetworkModel/Ask.h"
#include "NewSearchViewController/Headers/SearchHistoryView.h"
#include "NewSearchViewController/Headers/SearchResultHeaderView.h"
#include "NewSearchViewController/Headers/SearchStatusViews.h"
#include "NewSearchViewController/SearchBar.h"
#include "NewSearchViewController/SearchReports.h"
#include "UIHelpper/Input/KeyboardTracker.h"
#include "UIHelpper/Pages/PhoneCategoryViewController.h"

// The search tab. One list shows, by its state, the ranks under the history, suggestions, hits, or guesses.
class NewSearchViewController : public PhoneCategoryViewController, private CustomPullToRefreshDelegate,
                                private SearchBaseCellDelegate, private HistoryItemClickDelegate,
                                private SearchResultHeaderViewDelegate
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel *tableView READ tableView CONSTANT)
    OWNS(SearchBar, searchBar)
    OWNS(KeyboardTracker, keyboard)
    SHOWS(NewSearchViewController, bool, isLoading)
    SHOWS(NewSearchViewController, bool, hasKeyboardShadow)
    SHOWS(NewSearchViewController, SearchErrorResultView *, errorResultView)
    SHOWS(NewSearchViewController, bool, isWithoutRanks)        // they were asked for, and their place is empty
    SHOWS(NewSearchViewController, bool, isRankLoadFailed)
public:
    using PhoneCategoryViewController::PhoneCategoryViewController;
    // `m_state` starts as `Home`, so `state()` has a meaning even before the view is loaded.
    enum State { Home, Suggesting, Results, NoResult };
    State state() const { return m_state; }
    // The property is CONSTANT, so QML may read this pointer once and keep it. That holds because
    // `m_table` is a member, whose address stays the same as long as the page lives.
    QAbstractItemModel *tableView() { return &m_table; }
    SearchRowView *tableHeaderView() const { return m_header; }
    // This is the live list and not a copy: it changes with the rows, so don't keep iterators or
    // references into it across a change of rows.
    const QList<SearchBaseCell *> &cells() const { return m_cells; }

    void viewDidLoad() override;
    void viewWillAppear(bool animated) override;
    void viewDidAppear(bool animated) override;
    void viewWillDisappear(bool animated) override;
    Q_INVOKABLE void touchesBegan();                    // on the shadow
    // An offset of 0 counts as being at the top, and so does a negative one, as when the list is
    // pulled down past its start.
    Q_INVOKABLE void scrollViewDidScroll(double offset) { m_isScrolledDown = offset > 0; }

private:
    // The field and the states.
    QString fieldText() const { return searchBar->field->text.value().trimmed(); }      // input methods add spaces
    void searchBarTextDidBeginEditing();
    void searchBarTextDidChange();
    void searchBarSearchButtonClicked();
    void searchBarCancelButtonClicked();
    void keyboardWillHide();
    void historyItemClick(const QString &text) override;
    void historyClearButtonAction() override;
    void setState(State state);
    void showHome();
    void suggest();
    void showSuggestions(const QVariantList &suggestions);
    void search(const QString &text);
    void updateCancelButton();
    void setTabBarHidden(bool hidden);
    void removeErrorResultView();

    // The requests.
    void startTopRankOperation();
    void askForMissingRanks();
    void startSearchResultWithString(const QString &text, bool isCorr);
    void askForResult(const QString &text);
    void searchAgain();
    void cancelRequest();
    void pullDidFail();
    void rankRequestEnded(bool isFailed);
    void updateRankNotice();
    void ranksArrived(const std::shared_ptr<SearchRankJsonData> &reply);
    void firstPageArrived(const std::shared_ptr<SearchResult> &reply);
    void firstPageFailed(const std::shared_ptr<SearchResult> &before);
    void nextPageArrived(const SearchResult &reply);
    void guessesArrived(const std::shared_ptr<SearchGussLike> &reply);
    void addErrorResultView();
    void didStartLoading(CustomPullToRefreshView *view) override;
    void continueSearchWithNoCorr() override;

    // The rows.
    void showRows(SearchRowView *header, const QVariantList &data);
    void appendRows(const QVariantList &data);
    SearchBaseCell *makeCell(const QVariant &datum);
    void didSelectRow(int row) override;
    void buttonInCollectionCellClickWithData(const std::shared_ptr<SearchResultItem> &hit, int index, int tp) override;
    void searchSmallVideoButtonAction(const std::shared_ptr<SearchResultVideosItemInfo> &video) override;
    void searchPlayButtonAction(const std::shared_ptr<SearchResultItem> &hit) override;
    void searchTopRankCellClickActionWithList(const QList<std::shared_ptr<TemplateData>> &list, int index) override;
    void searchGussLikeCellClickActionWithData(const std::shared_ptr<SearchGussLikeDataItem> &video, int index) override;
    void clickWithIndex(int index, const std::shared_ptr<SearchResultItem> &video) override;
    // The arguments match the first three of `SearchReports::searchDataReportWithTitle`, where an
    // `index` of -1 means the history, 0 the field, and 1 or more a suggestion.
    void reportSearch(const QString &title, int index, bool isUncorrected = false);
    static void log(const QString &line);

    State m_state = Home;
    bool m_isAllResultDataOver = false;
    bool m_resultIsCorr = true;                         // the service may correct the words
    bool m_isScrolledDown = false;
    bool m_hasRankRequestEnded = false;
    ViewList m_table{this};
    SearchRowView *m_header = nullptr;
    QList<SearchBaseCell *> m_cells;
    // Taps arrive as a bare row number, so both lists need the same length and order.
    QVariantList m_rowData;                             // of `m_cells`
    // It remembers the last request and the last query between calls. One object has to serve the
    // page throughout, or later pages and `lastquery` would lose what they build on.
    SearchReports m_reports;
    Ask<SearchRankJsonData> m_rankOperation;
    Ask<Search> m_suggestOperation;
    Ask<SearchResult> m_resultOperation, m_nextPageOperation;
    Ask<SearchGussLike> m_gussLikeOperation;
    // These four pointers are null until something is stored in them, so code that can run before
    // a reply has to check. Shared ownership lets a reply outlive the request that brought it.
    std::shared_ptr<SearchRankJsonData> m_rankJsonData;
    std::shared_ptr<SearchResult> m_resultJsonData;     // the first page, which counts the others
    std::shared_ptr<SearchResultFamous> m_famous;
    std::shared_ptr<SearchGussLike> m_gussLikeJsonData;
};

// Makes one entry per item in the same order, so an index into the result is also an index into
// `items`. An empty list gives an empty result, and null items are passed to `objectOf` like the
// others.
template<class Item>
QVariantList rowDataOf(const QList<std::shared_ptr<Item>> &items)
{
    QVariantList data;
    for (const auto &item : items)
        data << objectOf(item);
    return data;
}
