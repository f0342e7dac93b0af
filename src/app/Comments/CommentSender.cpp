#include "Comments/CommentSender.h"
#include "ServiceApi/Comments.h"
#include "UIHelpper/Alerts/AlertView.h"
#include "UIHelpper/Alerts/Toast.h"
#include "UIHelpper/Input/TextInputField.h"

bool CommentSender::isLongEnough(TextInputField *input)
{
    if (input->text.value().size() > 1)
        return true;
    auto *alert = new AlertView({}, "评论内容最少为2个字", "确定");
    // The alert has the keys for as long as it is there; then the viewer types on.
    alert->cancelHandler = [alert, input = QPointer(input)] {
        if (input)
            QObject::connect(alert, &QObject::destroyed, input, &TextInputField::becomeFirstResponder);
    };
    alert->show();
    return false;
}

void CommentSender::post(const QString &videoId, const std::optional<QString> &commentId, const QString &content, QObject *toastView)
{
    QVariantMap params{{"videoId", videoId}, {"content", content}};
    if (commentId)
        params["commentId"] = *commentId;
    const OperationPtr operation = CommentConn::buildSubmitCommentOperation(this, params);
    m_posts[operation.get()] = {content, toastView};
    operation->startOperation();
}

void CommentSender::didDownloadedJsonData(const std::shared_ptr<JsonHttpOperation> &sender, const QVariant &object, const Error &error)
{
    const Post post = m_posts.take(sender.get());
    const auto reply = error ? nullptr : record<CommentConn>(object);
    if (reply && integer(reply->err_code) == 200) {
        showToastWithMessage(post.toastView, "评论成功");
        m_didSucceed(post.content);
        return;
    }
    const QString reason = reply ? text(reply->err_msg) : QString();
    showToastWithMessage(post.toastView, reason.isEmpty() ? QStringLiteral("评论失败，请稍后再试") : reason);
}
