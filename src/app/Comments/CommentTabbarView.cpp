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
    input->inputTextView->edit(m_unsentText);
    // The next episode may begin while the viewer types.
    input->loadInputViewWithBlock([bar = QPointer(this), videoId = QString::number(m_videoID), relpyCommitID](const QString &content) {
        const auto keep = [bar](const QString &text) {
            if (bar)
                bar->m_unsentText = text;
        };
        keep({});
        CommentSender::post(videoId, relpyCommitID, content, MainViewController::singleton(),
                            [] { NotificationCenter::post(freshCommentTableNotification); }, [=] { keep(content); });
    });
}

#include "moc_CommentTabbarView.cpp"
