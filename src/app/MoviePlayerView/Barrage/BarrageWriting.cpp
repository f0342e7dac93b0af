#include "MoviePlayerView/Barrage/BarrageWriting.h"
#include "MainView/MainViewController.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "UIHelpper/Alerts/Toast.h"
#include "UIHelpper/Input/TextInputField.h"
#include "UIHelpper/Ways.h"
#include <QPointer>

bool BarrageWriting::mayBegin(int loginTag)
{
    const bool isSignedIn = UserInfoAccesser::isLogin();
    if (!isSignedIn)
        Ways::openLogin(loginTag, false);
    return isSignedIn;
}

void BarrageWriting::send(TextInputField *input, const Take &take)
{
    const QString content = input->text;
    const auto comesBack = [content, input = QPointer(input)] {
        if (input && input->text.value().isEmpty())
            input->text = content;
    };
    if (content.size() > 48) {
        showToastWithMessage(MainViewController::singleton(), "最长48个字符");
    } else if (!content.isEmpty()) {
        input->text = QString();
        const bool isTaken = take(content, [comesBack] {
            showToastWithMessage(MainViewController::singleton(), "弹幕发送失败，请稍后再试");
            comesBack();
        });
        if (!isTaken)
            comesBack();
    }
    input->resignFirstResponder();
}
