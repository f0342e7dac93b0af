#include "BaseKit/Regex.h"
#include "FaceWindow.h"
#include "LoginView/CommonActionUtil.h"
#include "LoginView/Form/PhoneNumber.h"
#include "LoginView/LoginEntryView.h"
#include "LoginView/LoginViewController.h"
#include "LoginView/WQLoginView.h"
#include "LoginView/WQRegistView.h"
#include "ServiceApi/ModuleConfig.h"
#include "ServiceApi/RSADataAccesser.h"
#include "ServiceApi/ReviewStateAccesser.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "Soon.h"
#include "TestService.h"
#include "UIHelpper/Alerts/AlertView.h"
#include "UIHelpper/Alerts/BottomPanel.h"
#include "UIHelpper/Alerts/Toast.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "UIHelpper/Pages/ModalStack.h"
#include "UIHelpper/Ways.h"
#include "platform/Bundle.h"
#include "platform/NotificationCenter.h"
#include "platform/UserDefaults.h"

class LoginTest : public QObject
{
    Q_OBJECT
    TestHome home;
    TestService service;
    BaseViewController caller;
    QPointer<LoginViewController> page;
    QStringList notices;

    template<class Panel = LoginEntryView> Panel *open(int event = -1)
    {
        if (page)
            page->removeFromSuperview();
        CommonActionUtil::userLoginWithTag(0, &caller, false);
        page = qobject_cast<LoginViewController *>(KeyWindow::shared().topView());
        page->currectView->click(event);
        return qobject_cast<Panel *>(page->currectView.value());
    }
    WQLoginView *tryPassword(const QString &account, const QString &password)
    {
        auto *panel = open<WQLoginView>(0);
        panel->usernameTextField->edit(account);
        panel->passwordTextField->edit(password);
        panel->loginButtonClick();
        return panel;
    }
    QString error() const { return page && page->loginErrorView ? page->loginErrorView->get_errorLable() : QString(); }
    QString sent(const QString &path, const QString &field)
    {
        return QRegularExpression("name=\"" + field + "\"\\s+(\\S+)").match(service.log(path).value(0)["body"].toString()).captured(1);
    }
    static QString savedAccount()
    {
        const QVariantMap saved = UserInfoAccesser::getAccountFromKeyChain();
        return text(saved["nickName"]) + ' ' + text(saved["account"]) + ' ' + text(saved["passWord"]);
    }
    static QString closeAlert()
    {
        auto *alert = qobject_cast<AlertView *>(KeyWindow::shared().topView());
        const QString said = alert ? alert->get_title() + alert->get_message() : QString();
        if (alert)
            KeyWindow::shared().removeSubview(alert);
        return said;
    }

private slots:
    void initTestCase()
    {
        Bundle::setService(service.url());
        SocialKit::of(SocialKit::Weibo).registerApp(SocialKit::setting("WeiboAppKey"));
        for (const QString &name : {QString("turnOnUpload"), QString("SSOLoading"), QString("SSOSuccess"), QString("SSOFail"),
                                    keyboardWillShowNotification, keyboardWillHideNotification})
            NotificationCenter::observe(this, name, [this](const Notification &notice) { notices << notice.name; });
    }
    void cleanup()
    {
        if (page)
            page->removeFromSuperview();
        SOON(!page);
        QCoreApplication::processEvents();
        signOutLocally();
        UserInfoAccesser::deleteAccountInKeyChain();
        UserInfoAccesser::setUserSignConfig({});
        UserDefaults::remove("RIVO_UserAccount");
        service.set({});
        service.clearLog();
        notices.clear();
    }

    void validators()
    {
        const struct { bool (*check)(const QString &); QStringList good, bad; } table[] = {
            {isTelephone, {"abc", " "}, {""}},
            {isPassword, {"abc_12", QString(20, 'a')}, {"abc12", QString(21, 'a'), "abc-12", "abc 12", "abcdé1", "abc_12\n"}},
            {isUserName, {"ab1"}, {"ab", "a_b", QString(21, 'a')}},
            {isNumber, {"12", "-3", "1.5", "12a"}, {"1.25", "", "a"}},
            {isEmail, {"a.b+c@d-e.info"}, {"a@b.local", "a@b", " a@b.cn"}},
            {isUrl, {"http://a.cn", "https://a-b.c.cn/x y?z=%20&1"}, {"ftp://a.cn", "http://a", "http://a.cn/#"}},
        };
        for (const auto &[check, good, bad] : table)
            for (const QString &text : good + bad)
                QVERIFY2(check(text) == good.contains(text), qPrintable(text));
    }

    void typingANumberKeepsTheCursorAtItsDigit()
    {
        TextInputField field;
        setGroupsPhoneNumber(&field, true);
        FaceWindow window(&field, {200, 44});
        SOON(window.isActive());
        field.becomeFirstResponder();
        for (const char digit : QByteArray("138000000019"))
            QTest::keyClick(&window, digit);
        QCOMPARE(field.get_text(), "138 0000 0001");
        QTest::keyClick(&window, Qt::Key_Home);
        for (int i = 0; i < 4; ++i)
            QTest::keyClick(&window, Qt::Key_Right);
        QTest::keyClick(&window, Qt::Key_Backspace);
        QCOMPARE(field.get_text(), "130 0000 001");
        QTest::keyClick(&window, '9');
        QCOMPARE(field.get_text(), "139 0000 0001");
        QTest::keyClick(&window, Qt::Key_Delete);
        QCOMPARE(field.get_text(), "139 0000 001");
        QCOMPARE(field.cursorPosition(), 3);
        for (const char *typed : {"+86 138-0000-0001", "138-0000-0001"}) {
            field.edit({});
            for (const char sign : QByteArray(typed))
                QTest::keyClick(&window, sign);
            QCOMPARE(field.get_text(), "138 0000 0001");
            field.edit(typed);                          // pasted
            QCOMPARE(field.get_text(), "138 0000 0001");
        }
    }

    void theKeyboardStaysUpFromFieldToField()
    {
        auto *panel = open<WQLoginView>(0);
        QVERIFY(panel->usernameTextField->isEditing);
        FaceWindow window(panel, {320, 182});
        SOON(window.isActive());
        QVERIFY(window.tap("usernameRow") && panel->usernameTextField->isEditing);
        QVERIFY(window.tap("passwordRow") && panel->passwordTextField->isEditing);
        QVERIFY(window.tap("selectloginButton") && panel->usernameTextField->isEditing);
        QCoreApplication::processEvents();
        QVERIFY(!notices.contains(keyboardWillHideNotification));
        page->touchesEnded();
        QCOMPARE(notices.last(), keyboardWillHideNotification);
        QTest::keyClick(&window, 'x');
        QCOMPARE(panel->usernameTextField->get_text(), "");
        panel->isBusy = true;
        QVERIFY(window.tap("selectloginButton") && panel->isSMSLogin);
    }

    void aPasswordSignsInAndIsOfferedNextTime()
    {
        RSADataAccesser::saveRsaKey("-----BEGIN what encrypts nothing");
        WQLoginView *panel = tryPassword("zhi yuan", "zoderi2016");
        panel->loginButtonClick();                      // while the key is on its way
        QCOMPARE(toastOn(panel), "");
        panel->usernameTextField->edit("somebody else");
        QVERIFY(OrvoPlayerUtils::shareInstance().isRotateLock());
        SOON(!page);
        QVERIFY(UserInfoAccesser::isLogin() && !OrvoPlayerUtils::shareInstance().isRotateLock());
        QCOMPARE(notices.count("turnOnUpload"), 1);
        QCOMPARE(savedAccount(), "知远 zhiyuan zoderi2016");
        QCOMPARE(service.log("/v1/user/login").size(), 1);
        QVERIFY(sent("/v1/user/login", "password").size() > 100);
        QCOMPARE(open<WQLoginView>(0)->usernameTextField->get_text(), "zhiyuan");

        signOutLocally();
        UserInfoAccesser::saveAccountToKeyChain("旧名", "zhiyuan", "zoderi2016");
        open()->keyChainReturn();
        page->controlEvent(0);
        QCOMPARE(qobject_cast<WQLoginView *>(page->currectView.value())->usernameTextField->get_text(), "");
        QVERIFY(!UserDefaults::value("needHiddenUserName").isValid());

        QVERIFY(QFile::remove(service.data() + "/key.pem"));        // the service takes a new key
        LoginEntryView *entry = open();
        QCOMPARE(entry->get_keyChainLoginButton(), "以旧名身份登录");
        entry->keyChainLogin();
        QVERIFY(entry->isBusy);
        SOON(UserInfoAccesser::isLogin());
        QCOMPARE(savedAccount(), "知远 zhiyuan zoderi2016");
    }

    void aStaleAccountIsForgotten()
    {
        UserInfoAccesser::saveAccountToKeyChain("小满", "xiaoman", "changed");
        LoginEntryView *entry = open();
        entry->keyChainLogin();
        SOON_EQUAL(error(), "用户名或密码错误");
        QVERIFY(entry->isHidden && UserInfoAccesser::getAccountFromKeyChain().isEmpty());
        KeyWindow::shared().goBack();
        SOON_EQUAL(entry->get_card(), LoginEntryView::MainCard);
        QVERIFY(!entry->isHidden && !page->isLeaving);
        KeyWindow::shared().goBack();
        SOON(!page);
    }

    void failures_data()
    {
        QTest::addColumn<QString>("path");
        QTest::addColumn<QJsonObject>("fault");
        QTest::addColumn<QString>("message");
        const auto values = [](const QJsonObject &values) { return QJsonObject{{"values", values}}; };
        QTest::newRow("no ticket") << "/v1/user/login" << values({{"data.ticket", ""}}) << "登录失败";
        QTest::newRow("no message") << "/v1/user/login" << values({{"err_code", 10009}, {"err_msg", ""}}) << networkBusyMessage;
        QTest::newRow("no answer") << "/v1/user/login" << QJsonObject{{"status", 500}} << networkBusyMessage;
        QTest::newRow("no certificate") << "/v1/getRsaKey" << QJsonObject{{"body", "{}"}} << networkBusyMessage;
    }
    void failures()
    {
        QFETCH(QString, path);
        QFETCH(QJsonObject, fault);
        RSADataAccesser::saveRsaKey({});
        service.set({{path, fault}});
        WQLoginView *panel = tryPassword("zhiyuan", "zoderi2016");
        SOON(!error().isEmpty());
        QTEST(error(), "message");
        QVERIFY(!UserInfoAccesser::isLogin() && UserInfoAccesser::getAccountFromKeyChain().isEmpty() && !notices.contains("turnOnUpload"));
        if (path == "/v1/getRsaKey") {
            service.set({});
            panel->loginButtonClick();                  // a failed fetch doesn't use up the try
            SOON(UserInfoAccesser::isLogin());
        }
    }

    void wrongPasswordsBringTheCaptcha()
    {
        WQLoginView *panel = nullptr;
        for (const char *message : {"用户名或密码错误", "用户名或密码错误", "用户名或密码错误", "请输入图片验证码"}) {
            panel = tryPassword("nobody", "wrong");
            SOON_EQUAL(error(), message);
        }
        SOON(!panel->getcheckCodeButton->get_picture().isEmpty());
        QVERIFY(panel->isNeedCheckCode && !panel->isLoginButtonEnabled);
        panel->usernameTextField->edit("");
        QCOMPARE(panel->isCheckedLoginInput(), "请输入验证码");
        panel->checkCodeTextField->edit("x");
        QCOMPARE(panel->isCheckedLoginInput(), "请输入邮箱");

        // A refused code request asks for a picture several times.
        service.set({{"/v1/user/captcha", QJsonObject{{"body", "html"}}}});
        service.clearLog();
        panel->selectloginButtonClick();
        panel->usernameTextField->edit("13800000001");
        panel->getcheckCodeClick();
        SOON(panel->getcheckCodeButton->isFailed && !panel->getcheckCodeButton->isLoading);
        QCOMPARE(service.log("/v1/user/captcha").size(), 1);
        QCOMPARE(panel->countdown->get_countDown(), 0);
        DelayedCalls::elapse(1);
        QVERIFY(panel->isSMSButtonEnabled && panel->isNeedCheckCode);
    }

    void aCodeSignsInAndTheCountdownOutlastsAFlip()
    {
        auto *panel = open<WQLoginView>(0);
        panel->usernameTextField->edit("zhiyuan");
        panel->selectloginButtonClick();
        QVERIFY(!panel->isSMSButtonEnabled);
        panel->usernameTextField->edit("13800000001");
        panel->getcheckCodeClick();
        panel->selectloginButtonClick();
        QCOMPARE(panel->usernameTextField->get_text(), "zhiyuan");
        DelayedCalls::elapse(30);
        panel->selectloginButtonClick();
        QVERIFY(panel->isSendSMS && !panel->isSMSButtonEnabled && panel->countdown->get_countDown() <= 30);
        DelayedCalls::elapse(31);
        QVERIFY(panel->isSMSButtonEnabled);

        panel->passwordTextField->edit("1");
        panel->passwordTextField->pressReturn();
        SOON_EQUAL(error(), "短信验证码错误");
        QCOMPARE(panel->passwordTextField->get_text(), "");
        panel->passwordTextField->edit("246810");
        service.clearLog();
        panel->loginButtonClick();
        SOON(UserInfoAccesser::isLogin());
        panel->loginButtonClick();                      // while the panel falls
        SOON(!page);
        QCOMPARE(service.log("/v1/user/mobileCodeLogin").size(), 1);
        QVERIFY(service.log("/v1/getRsaKey").isEmpty());
        QCOMPARE(UserDefaults::value("RIVO_UserAccount"), "13800000001");
        QVERIFY(UserInfoAccesser::getAccountFromKeyChain().isEmpty());
    }

    void registers()
    {
        auto *panel = open<WQRegistView>(5);
        QCOMPARE(panel->isCheckedRegInput(), "请输入手机号");
        panel->phoneTextField->edit("13900000007");
        panel->getSMSButtonClick();
        panel->SMSTextField->edit("1234567");
        QCOMPARE(panel->SMSTextField->get_text(), "123456");
        panel->pressAgreeButton();
        panel->SMSTextField->pressReturn();
        QCoreApplication::processEvents();
        QVERIFY(!page->loginErrorView && !panel->isRegistButtonEnabled);
        panel->pressAgreeButton();
        panel->isNeedCheckCode = true;
        panel->checkCodeTextField->edit("1");
        panel->registButtonClick();
        SOON_EQUAL(error(), "短信验证码错误");
        QCOMPARE(panel->isCheckedRegInput(), "请输入手机校验码");
        page->goBack();
        SOON(panel->checkCodeTextField->isEditing);     // the first to be typed once more
        panel->checkCodeTextField->edit("1");
        panel->SMSTextField->edit("246810");
        panel->registButtonClick();
        panel->registButtonClick();                     // a code is good for one time
        SOON(panel->isPasswordStep && panel->passwordTextField->isEditing);

        panel->passwordTextField->edit("two words");
        panel->passwordTextField->pressReturn();
        SOON(error().startsWith("密码设置有误"));
        panel->passwordTextField->edit("one_word");
        panel->setPasswordClick();
        SOON(!page);
        QCOMPARE(savedAccount(), "观众0007 13900000007 one_word");
        QCOMPARE(service.log("/v1/getRsaKey").size(), 1);
        QCOMPARE(service.log("/v1/user/verifysms").size(), 2);

        service.stop();
        service.start();
        signOutLocally();
        open()->keyChainLogin();
        SOON(UserInfoAccesser::isLogin());
    }

    void aDoubleClickIsForOnePanel()
    {
        auto *panel = open<WQLoginView>(0);
        FaceWindow window(page);
        QTest::qWait(1000);                             // for the panel to arrive
        const QPoint place = window.shown("selectloginButton")->mapToScene({20, 20}).toPoint();
        QTest::mouseDClick(&window, Qt::LeftButton, {}, place);
        QVERIFY(panel->isSMSLogin);
        page->loginError("请输入手机号码");             // its button lies over that one
        QTest::qWait(600);
        QTest::mouseDClick(&window, Qt::LeftButton, {}, place);
        QVERIFY(!page->loginErrorView && panel->isSMSLogin);
    }

    void socialAccounts_data()
    {
        QTest::addColumn<int>("tag");
        QTest::addColumn<QString>("rtype");
        QTest::addColumn<QString>("missing");
        QTest::newRow("QQ") << 1 << "qq" << "未安装QQ客户端";
        QTest::newRow("WeChat") << 2 << "" << "未安装微信客户端";
        QTest::newRow("Weibo") << 3 << "weibo" << "未安装微博客户端";
    }
    void socialAccounts()
    {
        QFETCH(int, tag);
        UserInfoAccesser::saveAccountToKeyChain("知远", "zhiyuan", "zoderi2016");
        SocialKit &kit = SocialKit::of(SocialKit::Platform(tag - 1));
        kit.isInstalled = false;
        LoginEntryView *entry = open(tag);
        QTEST(closeAlert(), "missing");
        kit.isInstalled = true;

        entry->click(tag);
        const auto request = SocialKit::pendingRequest();
        if (tag == 1)
            entry->click(tag);
        QCOMPARE(SocialKit::pendingRequest(), request);
        request->answer(SocialAnswer::Cancelled);
        SOON_EQUAL(error(), "登录失败");
        page->goBack();
        entry->click(tag);
        SocialKit::pendingRequest()->answer(SocialAnswer::Done);
        SOON(!page);
        QCOMPARE(notices, (QStringList{"SSOFail", "SSOLoading", "SSOSuccess", "turnOnUpload"}));
        QVERIFY(UserInfoAccesser::isLogin() && UserInfoAccesser::getAccountFromKeyChain().isEmpty());
        QTEST(sent("/v1/user/Wechatlogin", "rtype"), "rtype");
        if (tag != 3)
            return;
        for (const char *title : {"收到网络回调", "请求异常"}) {
            open()->ssoOutButtonPressed();
            SOON(KeyWindow::shared().topView() != page);
            QVERIFY(closeAlert().startsWith(title));
        }
    }

    void aClosedPageSignsNobodyIn()
    {
        SocialKit::of(SocialKit::WeChat).isInstalled = true;
        open(2);
        service.set({{"/v1/user/Wechatlogin", QJsonObject{{"delay", 500}}}});
        SocialKit::pendingRequest()->answer(SocialAnswer::Done);
        page->goBack();
        SOON(!page);
        QTest::qWait(500);
        QVERIFY(!UserInfoAccesser::isLogin());
    }

    void theServiceChangesTheEntryPanel()
    {
        UserInfoAccesser::saveAccountToKeyChain("知远", "zhiyuan", "zoderi2016");
        const auto config = std::make_shared<UserSignConfig>();
        config->isLoginCaptcha = 1;
        UserInfoAccesser::setUserSignConfig(config);
        ReviewStateAccesser::saveReviewStatus("1");
        LoginEntryView *entry = open();
        ReviewStateAccesser::saveReviewStatus("0");
        QVERIFY(entry->card == LoginEntryView::MainCard && !entry->hasSocialButtons);
        entry->click(0);
        entry->click(5);                                // on its way down
        QVERIFY(qobject_cast<WQLoginView *>(page->currectView.value())->isNeedCheckCode);
    }

    void theForgottenPasswordTakesThePlaceOfThePage()
    {
        ModalStack pages(new BaseViewController);
        KeyWindow::shared().rootViewController = &pages;
        QStringList seen;
        BaseViewController::pageViewHook = [&](QObject *view, const QString &selector) {
            if (view->inherits("LoginViewController"))
                seen << selector;
        };
        Ways::makeWebPage = [&](const QString &url, const QString &title, const auto &) {
            seen << title << QUrl(url).path();
            return new BaseViewController;
        };
        (new BottomPanel)->showAnimation();             // such as a web page that asked who is there
        open<WQLoginView>(0)->click(101);
        QCOMPARE(seen, (QStringList{"viewDidAppear:", "忘记密码", "/user/findpwd"}));
        QVERIFY(pages.rootViewController()->presentedViewController());
        SOON(!KeyWindow::shared().topView());
        QVERIFY(!OrvoPlayerUtils::shareInstance().isRotateLock());
        BaseViewController::pageViewHook = nullptr;
        KeyWindow::shared().rootViewController = nullptr;
    }
};

QTEST_MAIN(LoginTest)
#include "t_login.moc"
