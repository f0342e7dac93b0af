/*
 * Declares the page of the viewer's own comments, which is both a table page with pull-to-refresh
 * and the delegate of its input. The base class calls the view and loading overrides, the input
 * calls didClickSend, and QML calls the row actions.
 */
#pragma once
#include "Comments/CommentInputView.h"
#include "Comments/CommentRows.h"
#include "Comments/PagedComments.h"
#include "UIHelpper/Alerts/ActionSheet.h"
#include "UIHelpper/Pages/PhoneTableViewController.h"
#include <QPointer>

// "我的评论": what the signed-in viewer has written, to be answered or followed to its video.
class CommentsViewController : public PhoneTableViewController, public CommentInputViewDelegate
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel *rows READ shownRows CONSTANT)
    SHOWS(CommentsViewController, bool, isTableHidden)
    SHOWS(CommentsViewController, QString, nodataView)  // the picture in the table's place
    SHOWS(CommentsViewController, bool, isLoadFailed)   // and there are no rows from before
    OWNS(CommentInputView, commentInputView)
public:
    explicit CommentsViewController(QObject *parent = nullptr);
    // A single section with an empty header, so the code fills section 0 and no row shows a title.
    CommentRows *const rows = new CommentRows({QString()}, this);
    QAbstractItemModel *shownRows() const { return rows; }

    void loadMyComments();
    void loadNextPageMyComments();

    Q_INVOKABLE void didSelectRow(int row);
    Q_INVOKABLE void clickPlayButton(int row);
    Q_INVOKABLE void scrollViewWillBeginDragging() { commentInputView->inputTextView->resignFirstResponder(); }

    void viewDidLoad() override;
    void viewWillAppear(bool animated) override;
    void viewWillDisappear(bool animated) override;
    void loadData(CustomPullToRefreshView *sender) override;
    bool isOverOrEmpty() const override { return m_comments.isOverOrEmpty(); }
    void didClickSend() override;

private:
    void didLoadFirstPage(PagedComments::Outcome outcome);
    void answer(const CommentPtr &comment);
    void hideTable(const QString &picture);
    void endRefreshing();
    PagedComments m_comments;
    // Becomes null by itself when the sheet is destroyed; answer uses it to wait for that moment.
    QPointer<ActionSheet> m_actionSheet;
    // The comment the next text answers. It is null until one has been chosen, and then nothing is
    // sent; it stays set after a post, so that a refused text can find its way back.
    CommentPtr m_selectedCommentData;
};
