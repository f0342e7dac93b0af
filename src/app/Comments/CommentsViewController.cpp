/*
 * Lists the viewer's own comments and lets him answer one or open its video. The list loads each
 * time the page appears with a signed-in viewer, and again after an answer is accepted. An answer
 * runs from didSelectRow through the action sheet to answer, which remembers the comment and opens
 * the input, and then to didClickSend, which posts the text. Each load ends in one of three
 * states: rows, a picture in their place, or a failure note.
 */
#include "Comments/CommentsViewController.h"
#include "Comments/CommentSender.h"
#include "Comments/CommentTabbarView.h"
#include "MainView/AppLinks.h"
#include "MainView/SubPage.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "UIHelpper/Alerts/ActionSheet.h"
#include "UIHelpper/Alerts/Toast.h"
#include "UIHelpper/Ways.h"
#include "platform/NotificationCenter.h"

CommentsViewController::CommentsViewController(QObject *parent) : PhoneTableViewController(parent)
{
    commentInputView->commentInputViewDelegate = this;
    m_comments.buildFirstPage = [] { return CommentConn::buildGetMyCommentsOperation({}); };
    m_comments.didLoadFirstPage = [this](PagedComments::Outcome outcome) { didLoadFirstPage(outcome); };
    m_comments.didLoadNextPage = [this](PagedComments::Outcome) {
        rows->setSection(0, m_comments.comments());
        endRefreshing();
    };
}

void CommentsViewController::viewDidLoad()
{
    PhoneTableViewController::viewDidLoad();
    SubPage::viewDidLoad(this, "我的评论");
    NotificationCenter::observe(this, freshCommentTableNotification, [this](const Notification &) {
        if (isOnDisplay)                                // the film was left before the answer
            loadMyComments();
    });
}

void CommentsViewController::viewWillAppear(bool animated)
{
    PhoneTableViewController::viewWillAppear(animated);
    if (UserInfoAccesser::isLogin())
        loadMyComments();
    else
        hideTable("no-login-comment-icon");
    SubPage::viewWillAppear();
}

void CommentsViewController::viewWillDisappear(bool animated)
{
    PhoneTableViewController::viewWillDisappear(animated);
    commentInputView->inputTextView->resignFirstResponder();
    SubPage::viewWillDisappear(this);
    // The next appearance asks for the first page again, so an answer still on its way isn't
    // needed.
    m_comments.cancelFirstPage();
}

// Loading

void CommentsViewController::loadMyComments()
{
    // The loading sign is for an empty page only. With rows on display, or while the pull-down
    // view is showing, the viewer already sees something.
    if (rows->rowCount() == 0 && topRefreshView->isHide()) {
        isLoadFailed = false;
        loadingView = true;
    }
    m_comments.loadFirstPage();
}

void CommentsViewController::loadData(CustomPullToRefreshView *sender)
{
    sender == topRefreshView ? loadMyComments() : loadNextPageMyComments();
}

void CommentsViewController::loadNextPageMyComments()
{
    if (!m_comments.loadNextPage())
        bottomRefreshView->didLoadComplete();
}

void CommentsViewController::didLoadFirstPage(PagedComments::Outcome outcome)
{
    endRefreshing();
    loadingView = false;
    // A failure with no rows is shown in the table's place; with 12 rows from before, the flag
    // stays false, the rows stay and a toast tells of it.
    isLoadFailed = outcome == PagedComments::Failed && rows->rowCount() == 0;
    if (outcome == PagedComments::Failed) {
        isTableHidden = false;                          // it says so, or keeps what it has
        nodataView = QString();
        if (!isLoadFailed)
            showToastWithMessage(this, "加载失败，请稍后再试");
    } else if (outcome == PagedComments::Refused) {
        // Shows the same picture as for a viewer who isn't signed in.
        hideTable("no-login-comment-icon");
    } else {
        rows->setSection(0, m_comments.comments());
        // An empty answer hides the table and puts a picture there; any rows bring the table back
        // and clear the picture.
        isTableHidden = rows->rowCount() == 0;
        nodataView = isTableHidden ? "no-comment-icon" : "";
    }
}

void CommentsViewController::hideTable(const QString &picture)
{
    isTableHidden = true;
    nodataView = picture;
}

void CommentsViewController::endRefreshing()
{
    topRefreshView->didLoadComplete();
    bottomRefreshView->didLoadComplete();
}

// Answering

void CommentsViewController::didSelectRow(int row)
{
    const CommentPtr comment = rows->at(row);
    if (!comment)
        return;
    commentInputView->inputTextView->resignFirstResponder();
    // The sheet can outlast the page, hence the QPointer. Index 0 is the one choice it offers;
    // every other index does nothing.
    m_actionSheet = new ActionSheet({"回复评论"}, "取消", [page = QPointer(this), comment](int index) {
        if (page && index == 0)
            page->answer(comment);
    });
    m_actionSheet->showAnimation();
}

void CommentsViewController::answer(const CommentPtr &comment)
{
    TextInputField *input = commentInputView->inputTextView;
    // Compared by id and not by pointer, so a half-written answer survives a reload that has put a
    // new object in the same comment's row.
    if (!m_selectedCommentData || text(m_selectedCommentData->commentId) != text(comment->commentId))
        input->text = QString();                        // else the answer from before, which wasn't sent
    // didClickSend posts to whatever is stored here, so it must be set before the input opens.
    m_selectedCommentData = comment;
    input->placeholder = "回复：" + text(comment->commentBy);
    connect(m_actionSheet, &QObject::destroyed, input, &TextInputField::becomeFirstResponder);  // it has the keys until then
}

void CommentsViewController::didClickSend()
{
    TextInputField *const input = commentInputView->inputTextView;
    input->resignFirstResponder();
    // Copied before the field is emptied below; the post and the failure callback both use this
    // copy.
    const QString content = input->text;
    if (!m_selectedCommentData || content.isEmpty())
        return;
    input->text = QString();                            // or it could be sent again while it is on its way
    // Success reloads the whole first page; no row is added by hand.
    CommentSender::post(text(m_selectedCommentData->videoId), text(m_selectedCommentData->commentId), content, [page = QPointer(this)] {
        if (page)
            page->loadMyComments();
    }, [page = QPointer(this), answered = m_selectedCommentData, content] {
        // A refused text goes back only if the same comment is still selected and the field is
        // empty. Otherwise it would land under another comment or overwrite what the viewer has
        // typed since.
        if (page && page->m_selectedCommentData == answered && page->commentInputView->inputTextView->text.value().isEmpty())
            page->commentInputView->inputTextView->text = content;
    });
}

void CommentsViewController::clickPlayButton(int row)
{
    const CommentPtr comment = rows->at(row);
    if (!comment)
        return;
    countAs("4");
    Ways::openVideo(integer(comment->videoId));
}

#include "moc_CommentsViewController.cpp"
