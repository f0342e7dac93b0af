#include "BaseKit/KeyChainUtils.h"
#include "KeyringServer.h"
#include "MainView/AppDelegate.h"
#include "ServiceApi/ApplicationConfig.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "ServiceApi/UserInfoData.h"
#include "Soon.h"
#include "TestService.h"
#include "UserPages/IAPUtil.h"
#include "platform/Bundle.h"
#include "platform/Bus.h"
#include "platform/NotificationCenter.h"

// The application started while the keyring is locked, as it is after an automatic login.
class LateKeyringTest : public QObject
{
    Q_OBJECT
private slots:
    void thePasswordTypedLaterSignsInAndProvesThePurchase()
    {
        TestService service;
        Bundle::setService(service.url());
        KeyringServer desktop;
        desktop.newHome();
        desktop.start(KeyringServer::Open);
        Keychain::askForKey();
        Keychain::open({});
        ApplicationConfig::configApplicationType("zoderi.iphone");
        UserInfoAccesser::saveUserTicket(service.signIn("13800000002"));
        const auto user = std::make_shared<UserInfoData>();
        user->uid = 10002;
        UserInfoAccesser::saveUserData(user);
        KeyChainUtils::save(ReceiptStore::vipKey, QVariantMap{{"userId", "10002"}, {"orderId", "paid"}, {"receipt", "x"}});
        service.clearLog();

        Keychain::reload();
        desktop.kill();
        desktop.start(KeyringServer::Locked);
        Keychain::askForKey();
        AppDelegate delegate;
        delegate.launch["unsent receipts"] = [] { IAPUtil::sharedHelper().uploadUnPostTransaction(); };
        delegate.didFinishLaunching();
        QStringList told;
        NotificationCenter::observe(this, "turnOnUpload", [&](const Notification &notice) { told << notice.name; });
        QString named;
        Bus::subscribe(this, "StatisticsModelInstallNotification", [&](const QVariantMap &user) { named = user["uid"].toString(); });
        QVERIFY(!UserInfoAccesser::isLogin());
        QVERIFY(desktop.unlock());
        SOON(UserInfoAccesser::isLogin());
        SOON_EQUAL(service.log("/v1/iap/receiptProving").size(), 1);
        QCOMPARE(told.size(), 1);
        SOON_EQUAL(named, "10002");                      // for later reports
        Bus::unsubscribe(this);
        NotificationCenter::remove(this);
    }
};

QTEST_MAIN(LateKeyringTest)
#include "t_latekeyring.moc"
