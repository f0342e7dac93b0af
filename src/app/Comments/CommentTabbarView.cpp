#include "Comments/CommentTabbarView.h"
#include "Comments/BlurCommentInputView.h"
#include "Comments/CommentSender.h"
#include "MainView/MainViewController.h"
#include "ServiceApi/Comments.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "UIHelpper/Ways.h"
#include "platform/NotificationCenter.h"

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
    // The next episode may begin while the viewer types.
    input->loadInputViewWithBlock([videoId = QString::number(m_videoID), relpyCommitID](const QString &content) {
        CommentSender::post(videoId, relpyCommitID, content, MainViewController::singleton(),
                            [] { NotificationCenter::post(freshCommentTableNotification); });
    });
}

#include "moc_CommentTabbarView.cpp"
