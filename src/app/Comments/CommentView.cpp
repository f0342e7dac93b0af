/*
 * Fills two sections, top and newest comments, from two independent requests that loadData starts
 * together. Each answer goes through freshTableView, which swaps its section and keeps the pop-up
 * only if it still belongs to the same comment. The pop-up is a row number, and setting it to -1
 * anywhere closes it and the window's panel with it. Likes are shown first and sent later, and are
 * taken back if the service refuses.
 */
#include "Comments/CommentView.h"
#include "UIHelpper/Alerts/Toast.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "platform/NotificationCenter.h"
#include "platform/RunLoop.h"
#include <QCoreApplication>

CommentView::CommentView(QObject *parent) : VideoCommentView(parent)
{
    topRefreshView = new CustomPullToRefreshView(CustomPullToRefreshView::Top, this, this);
    topRefreshView->setupTip({}, CustomPullToRefreshView::Finished);
    topRefreshView->setLastUpdateTip("最近更新时间");
    bottomRefreshView = new CustomPullToRefreshView(CustomPullToRefreshView::Bottom, this, this);
    bottomRefreshView->isPullable = [this] { return !m_newest.isOverOrEmpty(); };

    m_newest.buildFirstPage = [this] {
        return CommentConn::buildGetVideoCommentsOperation({{"videoId", QString::number(videoID)}});
    };
    m_newest.didLoadFirstPage = m_newest.didLoadNextPage = [this](PagedComments::Outcome outcome) { didLoadPage(outcome); };
    // The notification reaches every view that observes it, so the video's id decides whether this
    // one is meant.
    NotificationCenter::observe(this, freshCommentTableNotification, [this](const Notification &notice) {
        if (integer(notice.object) == videoID)
            refreshData();
    });
    connect(tabbar, &CommentTabbarView::opened, this, [this] { selectedRow = -1; });
    connect(this, &CommentView::selectedRowChanged, this, [this] {
        KeyWindow::shared().setPanelOpen(this, selectedRow >= 0, [this] { selectedRow = -1; });
    });
}

// Loading

void CommentView::loadData(qint64 videoId)
{
    // For the same video this is a refresh and the old rows stay until the answer comes. A
    // different video clears everything first, or its page would show the comments of the one
    // before.
    if (std::exchange(videoID, videoId) != videoId) {
        m_newest.clear();
        selectedRow = -1;
        rows->setSection(Newest, {});
        rows->setSection(Top, {});
        noDataView = false;
        isLoadFailed = false;
    }
    tabbar->setVideoID(videoId);
    isShowBottomBar = true;
    m_newest.loadFirstPage();
    const QVariantMap subject{{"subject_id", QString::number(videoId)}, {"type", "revozov2014"}};
    m_topComments.askTillAnswered([=] { return CommentConn::buildGetTopCommentsOperation(subject); }, [this](const auto &reply) {
        loadingView = false;
        freshTableView(Top, reply->dataRecords());
    }, [this](const auto &) {
        // Missing top comments are no failure of the page: neither isLoadFailed nor a toast tells
        // of them, and the newest comments stand alone.
        loadingView = false;
        endRefreshing();
    });
}

void CommentView::refreshData()
{
    // Scrolls before the reload, while the rows that firstRow counts are still the ones on
    // display.
    if (!rows->section(Newest).isEmpty())
        emit scrollToRow(rows->firstRow(Newest));
    loadData(videoID);
}

void CommentView::loadNextCommentData()
{
    if (!m_newest.loadNextPage())
        bottomRefreshView->didLoadComplete();
}

void CommentView::didStartLoading(CustomPullToRefreshView *view)
{
    view == topRefreshView ? loadData(videoID) : loadNextCommentData();
}

void CommentView::didLoadPage(PagedComments::Outcome outcome)
{
    loadingView = false;
    // Both a failed and a refused page count as not loaded.
    isLoadFailed = outcome != PagedComments::Loaded;
    if (outcome == PagedComments::Loaded)
        return freshTableView(Newest, m_newest.comments());
    endRefreshing();
    if (!rows->section(Newest).isEmpty())               // else the list says it itself
        showToastWithMessage(&KeyWindow::shared(), "加载失败，请稍后再试");
}

void CommentView::freshTableView(Section section, const QList<CommentPtr> &comments)
{
    // The pop-up is tied to a row number, and a change in the top section shifts the rows below
    // it. If row 4 holds another comment object after the change, the pop-up closes instead of
    // acting on the wrong one. With no row selected, both look-ups give none and nothing happens.
    const CommentPtr selected = rows->at(selectedRow);
    rows->setSection(section, comments);
    if (rows->at(selectedRow) != selected)
        selectedRow = -1;
    noDataView = rows->rowCount() == 0;
    endRefreshing();
}

void CommentView::endRefreshing()
{
    topRefreshView->didLoadComplete();
    bottomRefreshView->didLoadComplete();
}

// A row's pop-up

void CommentView::selectRow(int row)
{
    selectedRow = row == selectedRow ? -1 : row;
}

void CommentView::clickReplyButton(int row)
{
    if (const CommentPtr comment = rows->at(row))
        tabbar->setCommentInputViewInput(*comment);
}

void CommentView::clickUpButton(int row)
{
    const CommentPtr comment = rows->at(row);
    if (!comment || flag(comment->upStatus))
        return;
    // Set at once, so that a second tap is turned away above; the number itself rises in the
    // delayed call.
    comment->upStatus = true;
    rows->refresh(comment);
    emit raiseLabel(row);
    selectedRow = -1;
    // The like is the viewer's from the tap on, even if he leaves the video while the label rises.
    DelayedCalls::after(2, qApp, [list = QPointer(this), comment, videoId = videoID] {
        const auto count = [=](int likes) {
            comment->up = integer(comment->up) + likes;
            if (list)
                list->rows->refresh(comment);
        };
        count(1);
        const QVariantMap params{{"commentId", text(comment->commentId)}, {"videoId", QString::number(videoId)}};
        ask<CommentConn>(CommentConn::buildUpVideoCommentsOperation(params), {}, [=](const auto &) {
            // Undoes both halves of the like, the mark and the number, so the viewer can tap
            // again.
            comment->upStatus = false;
            count(-1);
            showToastWithMessage(&KeyWindow::shared(), "点赞失败，请稍后再试");
        });
    });
}

// The bar

void CommentView::scrollViewDidScroll(double contentY, bool isAtEnd)
{
    if (isAtEnd)
        return;
    // Each call is measured against the one before. From 100 to 105 is 5 and hides the bar, from
    // 105 to 102 is -3 and brings it back; steps from -1 to 3 leave it as it is, so small jitters
    // don't make it flicker.
    const int y = int(contentY), moved = y - std::exchange(m_offsetY, y);
    if (moved > 3)
        isShowBottomBar = false;
    else if (moved < -1)
        isShowBottomBar = true;
}

#include "moc_CommentView.cpp"
