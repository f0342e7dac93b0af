/*
 * Checks a comment's length and posts it, for every input that takes one. The post holds copies of
 * all it needs and no pointer to its sender, so whatever a caller's callbacks touch they must
 * guard themselves.
 */
#include "Comments/CommentSender.h"
#include "NetworkModel/Ask.h"
#include "ServiceApi/Comments.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "ServiceApi/UserInfoData.h"
#include "UIHelpper/Alerts/AlertView.h"
#include "UIHelpper/Alerts/Toast.h"
#include "UIHelpper/Input/TextInputField.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include <QPointer>

bool CommentSender::isLongEnough(TextInputField *input)
{
    if (input->text.value().size() > 1)
        return true;
    auto *alert = new AlertView({}, "评论内容最少为2个字", "确定");
    // The alert has the keys for as long as it is there; then the viewer types on.
    alert->cancelHandler = [alert, input = QPointer(input)] {
        // The field may be gone by the time the alert is cancelled, hence the QPointer.
        if (input)
            QObject::connect(alert, &QObject::destroyed, input, &TextInputField::becomeFirstResponder);
    };
    alert->show();
    return false;
}

void CommentSender::post(const QString &videoId, const std::optional<QString> &commentId, const QString &content,
                         std::function<void()> didSucceed, std::function<void()> didFail)
{
    QVariantMap params{{"videoId", videoId}, {"content", content}};
    if (commentId)
        params["commentId"] = *commentId;
    // The user is noted when the post starts. If someone else is signed in when the answer comes,
    // the toast is left out, but the callbacks still run.
    const auto say = [who = text(UserInfoAccesser::getUserInfo()->uid)](const QString &message) {
        if (!UserInfoAccesser::hasOtherUser(who))
            showToastWithMessage(&KeyWindow::shared(), message);
    };
    ask<CommentConn>(CommentConn::buildSubmitCommentOperation(params), [=](const auto &) {
        say("评论成功");
        didSucceed();
    }, [=](const NoAnswer &why) {
        say(why.message.isEmpty() ? QStringLiteral("评论失败，请稍后再试") : why.message);
        didFail();
    });
}
