#include "MoviePlayerView/Barrage/BarrageWriting.h"
#include "MainView/MainViewController.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "ServiceApi/UserInfoData.h"
#include "UIHelpper/Alerts/Toast.h"
#include "UIHelpper/Input/TextInputField.h"
#include "UIHelpper/Ways.h"

static QString user() { return text(UserInfoAccesser::getUserInfo()->uid); }

static void keep(BarrageWriting::Texts &texts, const QString &user, const QString &content)
{
    QString &text = texts[user];
    text += (text.isEmpty() ? "" : " ") + content;
}

bool BarrageWriting::mayBegin(TextInputField *input, int loginTag)
{
    if (!UserInfoAccesser::isLogin()) {
        Ways::openLogin(loginTag, false);
        return false;
    }
    const QString writer = input->property("writer").toString();       // of the text that stands there
    if (writer != user() && !input->text.value().isEmpty()) {
        keep(*unsent, writer, input->text);
        input->text = QString();
    }
    input->setProperty("writer", user());
    if (input->text.value().isEmpty())
        input->text = unsent->take(user());
    return true;
}

void BarrageWriting::send(TextInputField *input, const Take &take)
{
    const QString content = input->text;
    const auto failed = [content, unsent = unsent, user = user()] {
        showToastWithMessage(MainViewController::singleton(), "弹幕发送失败，请稍后再试");
        keep(*unsent, user, content);
    };
    if (content.size() > 48)
        showToastWithMessage(MainViewController::singleton(), "最长48个字符");
    else if (!content.isEmpty() && take && take(content, failed))
        input->text = QString();
    input->resignFirstResponder();
}
