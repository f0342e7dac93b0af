#include "MoviePlayerView/Barrage/BarrageWriting.h"
#include "MainView/MainViewController.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "UIHelpper/Alerts/Toast.h"
#include "UIHelpper/Input/TextInputField.h"
#include "UIHelpper/Ways.h"

bool BarrageWriting::mayBegin(TextInputField *input, int loginTag)
{
    if (!UserInfoAccesser::isLogin()) {
        Ways::openLogin(loginTag, false);
        return false;
    }
    if (input->text.value().isEmpty())
        input->text = std::exchange(*unsent, {});
    return true;
}

void BarrageWriting::send(TextInputField *input, const Take &take)
{
    const QString content = input->text;
    const auto failed = [content, unsent = unsent] {
        showToastWithMessage(MainViewController::singleton(), "弹幕发送失败，请稍后再试");
        *unsent += (unsent->isEmpty() ? "" : " ") + content;
    };
    if (content.size() > 48)
        showToastWithMessage(MainViewController::singleton(), "最长48个字符");
    else if (!content.isEmpty() && take && take(content, failed))
        input->text = QString();
    input->resignFirstResponder();
}
