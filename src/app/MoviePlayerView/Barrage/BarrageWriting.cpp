#include "MoviePlayerView/Barrage/BarrageWriting.h"
#include "MainView/MainViewController.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "ServiceApi/UserInfoData.h"
#include "UIHelpper/Alerts/Toast.h"
#include "UIHelpper/Input/TextInputField.h"
#include "UIHelpper/Ways.h"
#include "platform/NotificationCenter.h"

static QString user() { return text(UserInfoAccesser::getUserInfo()->uid); }

static void keep(BarrageWriting::Texts &texts, const QString &user, const QString &content)
{
    QString &text = texts[user];
    text += (text.isEmpty() ? "" : " ") + content;
}

// What stands there waits for who has written it.
static void putAway(TextInputField *input)
{
    const QString writer = input->property("writer").toString();
    if (writer == user() || input->text.value().isEmpty())
        return;
    keep(*BarrageWriting::unsent, writer, input->text);
    input->text = QString();
}

bool BarrageWriting::mayBegin(TextInputField *input, int loginTag)
{
    if (!UserInfoAccesser::isLogin()) {
        Ways::openLogin(loginTag, false);
        return false;
    }
    if (!input->property("writer").isValid())
        NotificationCenter::observe(input, "turnOnUpload", [=](const Notification &) {
            putAway(input);
            if (!UserInfoAccesser::isLogin())
                input->resignFirstResponder();          // what is typed now would go nowhere
        });
    putAway(input);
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
