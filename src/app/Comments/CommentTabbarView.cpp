#include "Comments/CommentTabbarView.h"
#include "Comments/BlurCommentInputView.h"
#include "Comments/CommentSender.h"
#include "MainView/MainViewController.h"
#include "ServiceApi/Comments.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "UIHelpper/Ways.h"
#include "platform/NotificationCenter.h"
#include <QPointer>

void CommentTabbarView::setCommentInputViewInput(const CommentData &answered)
{
    openInput(text(answered.commentId), text(answered.commentBy));
}

void CommentTabbarView::openInput(const std::optional<QString> &relpyCommitID, const QString &relpyCommitByName)
{
    if (!UserInfoAccesser::isLogin())
        return Ways::openLogin(1, false);
    auto *input = new BlurCommentInputView;
    input->setRelpyCommitByName(relpyCommitByName);
    if (!m_unsentTexts.isEmpty())
        input->inputTextView->edit(m_unsentTexts.takeLast());
    connect(input, &BlurCommentInputView::leftUnsent, this, &CommentTabbarView::keep);
    // The next episode may begin while the viewer types.
    input->loadInputViewWithBlock([bar = QPointer(this), videoId = QString::number(m_videoID), relpyCommitID](const QString &content) {
        CommentSender::post(videoId, relpyCommitID, content, MainViewController::singleton(),
                            [] { NotificationCenter::post(freshCommentTableNotification); }, [=] {
            if (bar)
                bar->keep(content);
        });
    });
}

void CommentTabbarView::keep(const QString &text)
{
    if (!text.isEmpty())
        m_unsentTexts << text;
}

#include "moc_CommentTabbarView.cpp"
