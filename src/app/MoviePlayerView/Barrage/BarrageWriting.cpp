#include "MoviePlayerView/Barrage/BarrageWriting.h"
#include "MainView/MainViewController.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "ServiceApi/UserInfoData.h"
#include "UIHelpper/Alerts/Toast.h"
#include "UIHelpper/Input/TextInputField.h"
#include "UIHelpper/Ways.h"

static QString user() { return text(UserInfoAccesser::getUserInfo()->uid); }

bool BarrageWriting::mayBegin(TextInputField *input, int loginTag)
{
    if (!UserInfoAccesser::isLogin()) {
        Ways::openLogin(loginTag, false);
        return false;
    }
    if (input->text.value().isEmpty())
        input->text = unsent->take(user());
    return true;
}

void BarrageWriting::send(TextInputField *input, const Take &take)
{
    const QString content = input->text;
    const auto failed = [content, unsent = unsent, user = user()] {
        showToastWithMessage(MainViewController::singleton(), "弹幕发送失败，请稍后再试");
        QString &texts = (*unsent)[user];
        texts += (texts.isEmpty() ? "" : " ") + content;
    };
    if (content.size() > 48)
        showToastWithMessage(MainViewController::singleton(), "最长48个字符");
    else if (!content.isEmpty() && take && take(content, failed))
        input->text = QString();
    input->resignFirstResponder();
}
