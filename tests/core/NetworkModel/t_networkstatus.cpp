#include "unused/core/HTTPCaptureConfig.h"
#include "NetworkModel/NetworkingMonitor.h"
#include "NetworkModel/RIVONetworkManager.h"
#include "NetworkModel/TelephoneNetworkInfo.h"
#include "Server.h"
#include "platform/Clock.h"
#include "platform/Device.h"
#include "platform/NotificationCenter.h"
#include <QTest>

class t_networkstatus : public QObject
{
    Q_OBJECT

    static HttpRequest to(const QUrl &url)
    {
        HttpRequest request;
        request.url = url;
        return request;
    }

private slots:
    void cleanup()
    {
        NotificationCenter::remove(this);
        Surroundings::phone().setNetwork(std::nullopt);
        Surroundings::phone().setCounters(std::nullopt);
        Clock::set({});
    }

    void tellsTheKindOfNetwork()
    {
        Surroundings &phone = Surroundings::phone();
        phone.setNetwork(Surroundings::Cellular);
        QStringList told;
        // Whoever hears of the network may ask for the manager, the first time included.
        NotificationCenter::observe(this, "NetworkStatusChanged", [&](const Notification &) {
            const RIVONetworkManager *manager = RIVONetworkManager::shareInstance();
            told << QString("%1%2%3").arg(manager->currentNetStatus()).arg(manager->isWifi()).arg(manager->isReachable());
        });
        QVERIFY(RIVONetworkManager::shareInstance()->isReachable());
        phone.setNetwork(Surroundings::WiFi);
        QCOMPARE(RIVONetworkManager::currentReachabilityStatus(), "WIFI");
        phone.setNetwork(Surroundings::NoNetwork);
        QCOMPARE(RIVONetworkManager::currentReachabilityStatus(), "NONetwork");
        QCOMPARE(told, (QStringList{"201", "111", "000"}));
        RIVONetworkManager::shareInstance()->updateInterfaceWithReachability();
        QCOMPARE(told.size(), 4);                       // told again, though nothing changed

        phone.setNetwork(Surroundings::Cellular);
        const std::pair<const char *, const char *> radios[] = {{"CTRadioAccessTechnologyLTE", "4G"},
            {"CTRadioAccessTechnologyEdge", "2G"}, {"CTRadioAccessTechnologyGPRS", "2G"},
            {"CTRadioAccessTechnologyWCDMA", "3G"}, {"", "TimeMachine"}};
        for (const auto &[radio, name] : radios) {
            phone.setRadioTechnology(radio);
            QCOMPARE(RIVONetworkManager::currentReachabilityStatus(), name);
        }
    }

    void tellsTheCarrier()
    {
        Surroundings::phone().setCarrier(std::nullopt);
        QCOMPARE(TelephoneNetworkInfo::getCarrierName() + TelephoneNetworkInfo::getMobileCode(), "-1");
        for (const auto &[network, code] : {std::pair("07", "00"), {"06", "01"}, {"03", "02"}, {"20", "-1"}}) {
            Surroundings::phone().setCarrier(Surroundings::Carrier{"name", "460", "cn", network});
            QCOMPARE(TelephoneNetworkInfo::getMobileCode(), code);
        }
        QCOMPARE(TelephoneNetworkInfo::getCountryCode() + TelephoneNetworkInfo::getISOContryCode(), "460cn");
    }

    void measuresSpeed()
    {
        RIVONetworkManager manager;
        double now = 1000;
        Clock::set([&] { return now; });
        const auto sample = [&](double seconds, std::optional<Surroundings::Counters> counters) {
            now += seconds;
            Surroundings::phone().setCounters(counters);
            manager.measureSpeed();
            return manager.speedIsValid() ? manager.netSpeed() : -1;
        };
        QCOMPARE(sample(0, {{0, 4294000000, 5, 6}}), -1.);              // nothing to compare with yet
        QCOMPARE(manager.currentWWANBytes(), 11u);
        QCOMPARE(sample(1, {{0, 4294100000, 0, 6}}), 100.);
        QCOMPARE(sample(1, std::nullopt), -1.);                         // unreadable: the last speed stays
        QCOMPARE(manager.netSpeed(), 100.);
        QCOMPARE(sample(1, {{0, 4294300000, 0, 6}}), 100.);
        QCOMPARE(sample(2, {{0, 32704, 0, 6}}), 350.);                  // 700,000 bytes, over the end of the counter
        QCOMPARE(sample(0, {{0, 32704, 0, 6}}), -1.);
    }

    void tellsTheSpeedWhileAskedFor()
    {
        RIVONetworkManager *manager = RIVONetworkManager::shareInstance();
        Surroundings::phone().setNetwork(Surroundings::NoNetwork);
        int told = 0;
        NotificationCenter::observe(this, "notifyNetSpeedChange", [&](const Notification &speed) {
            told += speed.object.typeId() == QMetaType::Float;
        });
        manager->setNetSpeedNotify(true);
        QTRY_COMPARE(told, 1);                          // without a network, too
        manager->setNetSpeedNotify(false);
    }

    void monitorsExchanges()
    {
        Server server([](QTcpSocket *socket, const Server::Request &request) {
            request.target.contains("lost") ? socket->abort() : void(socket->write(reply(QByteArray(5000, 'x'))));
        });
        const auto observer = std::make_shared<NetworkingMonitorObserver>();
        std::atomic<int> completed = 0, failed = 0;
        observer->observerPaths = QStringList{"/v6/video/getSource", "/lost"};
        observer->completedBlock = [&](const HttpRequest &, double start, double duration) { completed += start > 0 && duration >= 0; };
        observer->failedBlock = [&](const HttpRequest &, const Error &, double, double) { ++failed; };
        NetworkingMonitor::addObserver(observer);
        const double since = observer->observerStartTime();
        QTest::qSleep(2);
        NetworkingMonitor::addObserver(observer);
        QCOMPARE(NetworkingMonitor::observers().size(), 1);
        QCOMPARE(observer->observerStartTime(), since);

        NetworkingMonitor::startMonitor();
        for (const char *path : {"/v6/video/getSource?id=1", "/v6/video/getSource/more", "/v6/video", "/lost"})
            sendSynchronously(to(server.url().resolved(QUrl(path))));
        QTRY_VERIFY(completed == 1 && failed == 1);
        QCOMPARE(observer->totals().downloadTotalBytes, 5000);
        QVERIFY(observer->totals().downloadDuration > 0);
        NetworkingMonitor::stopMonitor();
        sendSynchronously(to(server.url("/v6/video/getSource")));
        QCOMPARE(completed, 1);
    }

    void choosesExchanges()
    {
        NetworkingMonitorObserver observer;
        observer.observerHosts = QStringList{"a.b"};
        observer.observerSuffixes = QStringList{"ts", "m3u8"};
        const std::pair<const char *, bool> cases[] = {{"http://a.b/x/1.ts", true}, {"http://a.b/x/1.m3u8?k=v.mp4", true},
            {"http://a.b/x/1.mp4", false}, {"http://a.b/x.ts/1", false}, {"http://b/1.ts", false}, {"file:///1.ts", false}};
        for (const auto &[url, wanted] : cases)
            QCOMPARE(observer.canDispatchForRequest(to(QUrl(url))), wanted);
        observer.observerSuffixes << "";
        QVERIFY(observer.canDispatchForRequest(to(QUrl("http://a.b/x.ts/1"))));
    }

    void averagesDownloads()
    {
        Clock::set([] { return 110.; });
        NetworkingMonitorObserver observer;
        observer.didReceiveBytesLength({}, 50000, 100);
        QCOMPARE(observer.totals().downloadSpeed, 5);
        observer.didFinishLoadingFromStartTime({}, 100);
        observer.didReceiveBytesLength({}, 50000, 110);
        QCOMPARE(observer.totals().downloadSpeed, 0);
        observer.didFailedWithError({}, {}, 100);
        QCOMPARE(observer.totals().downloadAvarageSpeed, 5);
        observer.reset();
        QCOMPARE(observer.totals().downloadTotalBytes, 0);
    }

    void capturesWhatIsListed()
    {
        HTTPCaptureConfig config;
        QVERIFY(!config.captures(QUrl("http://a.b/one")));
        config.allowHost = QStringList{"a.b"};
        config.allowPath = QStringList{"/one"};
        QVERIFY(config.captures(QUrl("http://a.b/one?x=1")));
        QVERIFY(!config.captures(QUrl("http://a.b/One")) && !config.captures(QUrl("http://a.b/")) && !config.captures(QUrl("http://c/one")));
        QVERIFY(!HTTPCaptureConfig::sharedConfig()->allowHost.toList().isEmpty());
    }
};

QTEST_GUILESS_MAIN(t_networkstatus)
#include "t_networkstatus.moc"
