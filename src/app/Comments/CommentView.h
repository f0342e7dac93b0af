/*
 * Declares the comment list under a player: the state its QML shows, the taps and scrolls that
 * come back from it, and the two requests behind its rows. The QML side reads the SHOWS values and
 * calls the invokable methods with flat row numbers, which count through both sections.
 */
#pragma once
#include "Comments/CommentRows.h"
#include "Comments/CommentTabbarView.h"
#include "Comments/PagedComments.h"
#include "MoviePlayerView/VODPlayer/Controllers/CommentViewController.h"
#include "UIHelpper/Widgets/CustomPullToRefreshView.h"

// The top and the newest comments of a video, under its player.
class CommentView : public VideoCommentView, public CustomPullToRefreshDelegate
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel *rows READ shownRows CONSTANT)
    SHOWS(CommentView, CustomPullToRefreshView *, topRefreshView)
    SHOWS(CommentView, CustomPullToRefreshView *, bottomRefreshView)
    SHOWS(CommentView, int, selectedRow, -1)            // the one whose pop-up is open
    SHOWS(CommentView, bool, noDataView)
    SHOWS(CommentView, bool, isLoadFailed)              // the last page that was asked for didn't come
    SHOWS(CommentView, bool, loadingView, true)
    SHOWS(CommentView, bool, isShowBottomBar, true)
    OWNS(CommentTabbarView, tabbar)
public:
    explicit CommentView(QObject *parent = nullptr);
    // The values are section numbers in the rows below, so their order must match that of the
    // headers: Top is 0 and goes with "最热评论", Newest is 1.
    enum Section { Top, Newest };
    CommentRows *const rows = new CommentRows({"最热评论", "最新评论"}, this);
    QAbstractItemModel *shownRows() const { return rows; }
    // Also decides which fresh-comment notifications concern this view, and zero until the first
    // loadData.
    qint64 videoID = 0;

    void loadData(qint64 videoId) override;
    void refreshData();
    void loadNextCommentData();

    Q_INVOKABLE void selectRow(int row);
    Q_INVOKABLE void clickUpButton(int row);
    Q_INVOKABLE void clickReplyButton(int row);
    Q_INVOKABLE void scrollViewDidScroll(double contentY, bool isAtEnd);

    void didStartLoading(CustomPullToRefreshView *view) override;

signals:
    void scrollToRow(int row);
    void raiseLabel(int row);                           // of a like

private:
    void didLoadPage(PagedComments::Outcome outcome);
    void freshTableView(Section section, const QList<CommentPtr> &comments);
    void endRefreshing();

    PagedComments m_newest;
    Ask<CommentConn> m_topComments;
    // The scroll position at the last call of scrollViewDidScroll, cut to a whole number.
    int m_offsetY = 0;
};
