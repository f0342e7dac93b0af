#include "Server.h"
#include "platform/Bundle.h"
#include "platform/Device.h"
#include "platform/Http.h"
#include "platform/NotificationCenter.h"
#include "platform/Surroundings.h"
#include <QtTest>

class t_surroundings : public QObject
{
    Q_OBJECT
private slots:
    void theStateGoesThroughThePhonesSteps()
    {
        Surroundings &phone = Surroundings::phone();
        QObject observer;
        QStringList posted;
        for (const QString &name : {willResignActiveNotification, didEnterBackgroundNotification,
                                    willEnterForegroundNotification, didBecomeActiveNotification})
            NotificationCenter::observe(&observer, name, [&](const Notification &notification) {
                posted << notification.name.mid(13).chopped(12) + QString::number(phone.state());
            });
        phone.setState(Surroundings::Background);
        QCOMPARE(posted, (QStringList{"WillResignActive0", "DidEnterBackground2"}));
        posted.clear();
        phone.setState(Surroundings::Background);
        QVERIFY(posted.isEmpty());
        phone.setState(Surroundings::Active);
        QCOMPARE(posted, (QStringList{"WillEnterForeground2", "DidBecomeActive0"}));
        posted.clear();
        phone.setState(Surroundings::Inactive);
        phone.setState(Surroundings::Active);
        QCOMPARE(posted, (QStringList{"WillResignActive0", "DidBecomeActive0"}));
        posted.clear();
        NotificationCenter::observe(&observer, didEnterBackgroundNotification, [&](const Notification &) {
            phone.setState(Surroundings::Active);       // asked for on the way: comes after this step
        });
        phone.setState(Surroundings::Background);
        QCOMPARE(posted, (QStringList{"WillResignActive0", "DidEnterBackground2", "WillEnterForeground2", "DidBecomeActive0"}));
    }

    void aServiceOnThisMachineIsReachedOverWiFi()
    {
        Surroundings &phone = Surroundings::phone();
        QSignalSpy changed(&phone, &Surroundings::networkChanged);
        for (const char *address : {"http://127.0.0.1:8080", "http://localhost", "http://[::1]:1"}) {
            Bundle::setService(QUrl(address));
            QCOMPARE(phone.network(), Surroundings::WiFi);
        }
        phone.setNetwork(Surroundings::NoNetwork);
        QCOMPARE(phone.network(), Surroundings::NoNetwork);
        QCOMPARE(changed.count(), 1);
        phone.setNetwork({});
        QCOMPARE(phone.network(), Surroundings::WiFi);
    }

    // Once, though over the loopback a film goes on to its player.
    void theMachinesCountersCountWhatArrives()
    {
        Surroundings &phone = Surroundings::phone();
        Server server([](QTcpSocket *socket, const Server::Request &) { socket->write(reply(QByteArray(100000, 'x'))); });
        Bundle::setService(server.url());
        const auto before = phone.counters();
        HttpRequest request;
        request.url = server.url();
        sendSynchronously(request);
        QCOMPARE(quint32(phone.counters()->wifiReceived - before->wifiReceived), 100000u);
        phone.setCounters(std::optional<Surroundings::Counters>());
        QVERIFY(!phone.counters());
        phone.setCounters({});
        QVERIFY(phone.counters());
    }

    void volumeAndKeyboardTellTheirNews()
    {
        Surroundings &phone = Surroundings::phone();
        QObject observer;
        QVariantList news;
        for (const QString &name : {keyboardWillShowNotification, keyboardWillHideNotification})
            NotificationCenter::observe(&observer, name, [&](const Notification &n) { news << n.userInfo[keyboardFrameKey]; });
        NotificationCenter::observe(&observer, volumeNotification, [&](const Notification &n) { news << n.userInfo[volumeKey]; });
        phone.setVolume(1.5);
        phone.setVolume(1);
        phone.showKeyboard();
        phone.setKeyboardHeight(216);
        phone.hideKeyboard();
        phone.hideKeyboard();
        phone.setKeyboardHeight(0);
        QCOMPARE(news, (QVariantList{1.0, QRectF(0, 667, 375, 0), QRectF(0, 451, 375, 216), QRectF(0, 667, 375, 0)}));
    }
};

QTEST_GUILESS_MAIN(t_surroundings)
#include "t_surroundings.moc"
