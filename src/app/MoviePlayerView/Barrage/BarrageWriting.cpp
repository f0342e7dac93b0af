#include "MoviePlayerView/Barrage/BarrageWriting.h"
#include "MainView/MainViewController.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "UIHelpper/Alerts/Toast.h"
#include "UIHelpper/Input/TextInputField.h"
#include "UIHelpper/Ways.h"
#include <QPointer>

bool BarrageWriting::mayBegin(int loginTag)
{
    if (UserInfoAccesser::isLogin())
        return true;
    Ways::openLogin(loginTag, false);
    return false;
}

void BarrageWriting::send(TextInputField *input, const Take &take)
{
    const QString content = input->text;
    const auto failed = [=, input = QPointer(input)] {
        showToastWithMessage(MainViewController::singleton(), "弹幕发送失败，请稍后再试");
        if (input && input->isBlank())                  // the viewer may be at the next one
            input->text = content;
    };
    if (content.size() > 48)
        showToastWithMessage(MainViewController::singleton(), "最长48个字符");
    else if (!content.isEmpty() && take && take(content, failed))
        input->text = QString();
    input->resignFirstResponder();
}
