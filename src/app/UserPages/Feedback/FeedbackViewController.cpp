#include "UserPages/Feedback/FeedbackViewController.h"
#include "MainView/SubPage.h"
#include "ServiceApi/Account.h"
#include "ServiceApi/SignIn.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "UIHelpper/Alerts/AlertView.h"
#include "platform/RunLoop.h"

void FeedbackViewController::viewDidLoad()
{
    SubPage::viewDidLoad(this, "帮助反馈");
    setRightButton("提交", "提交", [this] { commitFeedback(); });
    feedbackTextView->placeholder = "写下您遇到的问题或建议";
    mobileTextField->placeholder = "手机号、QQ 或邮箱";
    mobileTextField->keyboardType = TextInputField::Latin;
    connect(feedbackTextView, &TextInputField::returnPressed, this, &FeedbackViewController::resignAll);
    connect(mobileTextField, &TextInputField::returnPressed, this, &FeedbackViewController::resignAll);
}

bool FeedbackViewController::checkInput()
{
    const QString missing = feedbackTextView->get_text().isEmpty() ? "说点什么吧..."
        : mobileTextField->get_text().isEmpty()                    ? "请输入联系方式"
                                                                   : "";
    if (!missing.isEmpty())
        (new AlertView({}, missing, "确定"))->show();
    return missing.isEmpty();
}

void FeedbackViewController::commitFeedback()
{
    TextInputField::commit();
    if (!checkInput())
        return;
    resignAll();
    showWithLabel("提交中");
    const QVariantMap message{{"contact", mobileTextField->get_text()}, {"content", feedbackTextView->get_text()},
                              {"uuid", text(UserInfoAccesser::getUserInfo()->uuid)}};
    feedbackOperation.ask(UserFeedbackConn::buildSubmitFeedbackOperation(message), [this](const auto &) {
        showWithToast("提交成功");
        DelayedCalls::after(1.5, this, "back", [this] { SubPage::popSelf(this); });
    }, [this](const NoAnswer &why) { showErrorToast(why.refusal && why.message.isEmpty() ? "提交失败" : refusalMessage(why)); });
}
