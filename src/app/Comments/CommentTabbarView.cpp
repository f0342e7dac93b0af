/*
 * Opens the comment input over the window and posts what it returns, either as a new comment or as
 * an answer. Text that was left or refused is kept and offered at the next opening for the same
 * place; an accepted post is announced by a notification, which makes the lists load again.
 */
#include "Comments/CommentTabbarView.h"
#include "Comments/BlurCommentInputView.h"
#include "Comments/CommentSender.h"
#include "ServiceApi/Comments.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "ServiceApi/UserInfoData.h"
#include "UIHelpper/Ways.h"
#include "platform/NotificationCenter.h"
#include <QPointer>

void CommentTabbarView::setCommentInputViewInput(const CommentData &answered)
{
    openInput(text(answered.commentId), text(answered.commentBy));
}

void CommentTabbarView::openInput(const std::optional<QString> &relpyCommitID, const QString &relpyCommitByName)
{
    emit opened();
    if (!UserInfoAccesser::isLogin())
        return Ways::openLogin(1, false);
    // The next episode may begin while the viewer types.
    const QString videoId = QString::number(m_videoID);
    // User, video and answered comment make the key: user 7 on video 42 gives "7/42/" for a new
    // comment and "7/42/9" for an answer to comment 9.
    const QString place = QStringList{text(UserInfoAccesser::getUserInfo()->uid), videoId, relpyCommitID.value_or(QString())}.join(u'/');
    const auto keep = [bar = QPointer(this), place](const QString &content) {
        if (bar && !content.isEmpty())
            bar->m_unsentTexts[place] << content;
    };
    auto *input = new BlurCommentInputView;
    input->setRelpyCommitByName(relpyCommitByName);
    if (QStringList &unsent = m_unsentTexts[place]; !unsent.isEmpty())
        input->inputTextView->edit(unsent.takeLast());
    connect(input, &BlurCommentInputView::leftUnsent, this, keep);
    input->loadInputViewWithBlock([=](const QString &content) {
        CommentSender::post(videoId, relpyCommitID, content,
                            [=] { NotificationCenter::post(freshCommentTableNotification, videoId); }, [=] { keep(content); });
    });
}

#include "moc_CommentTabbarView.cpp"
