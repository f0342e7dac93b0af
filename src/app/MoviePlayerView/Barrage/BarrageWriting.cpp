#include "MoviePlayerView/Barrage/BarrageWriting.h"
#include "MainView/MainViewController.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "UIHelpper/Alerts/Toast.h"
#include "UIHelpper/Input/TextInputField.h"
#include "UIHelpper/Ways.h"

bool BarrageWriting::mayBegin(int loginTag)
{
    if (UserInfoAccesser::isLogin())
        return true;
    Ways::openLogin(loginTag, false);
    return false;
}

void BarrageWriting::send(TextInputField *input, const std::function<bool(const QString &)> &take)
{
    const QString content = input->text;
    if (content.size() > 48)
        showToastWithMessage(MainViewController::singleton(), "最长48个字符");
    else if (!content.isEmpty() && take && take(content))
        input->text = QString();
    input->resignFirstResponder();
}
