#include "OwnNetwork.h"
#include "platform/Bundle.h"
#include "platform/Surroundings.h"
#include <QtTest>

class WayOutTest : public QObject
{
    Q_OBJECT
private slots:
    // "v0" is up and has an address, as the bridge of a virtual machine does.
    void theNetworkIsTheInterfaceThatLeadsOut()
    {
        const auto ip = [](const QString &words) { return QProcess::execute("sh", {"-c", "PATH=$PATH:/usr/sbin:/sbin; ip " + words}) == 0; };
        Bundle::setService(QUrl("http://service.test"));
        const Surroundings &phone = Surroundings::phone();
        QSignalSpy changed(&phone, &Surroundings::networkChanged);
        QCOMPARE(phone.network(), Surroundings::NoNetwork);
        QVERIFY(ip("route add default dev v0"));
        QTRY_COMPARE(changed.size(), 1);
        QCOMPARE(phone.network(), Surroundings::WiFi);
        QVERIFY(ip("link add wwan0 type veth peer name far") && ip("addr add 10.78.0.1/24 dev wwan0"));
        QVERIFY(ip("link set far up") && ip("link set wwan0 up"));
        QVERIFY(ip("route replace default dev wwan0"));
        QTRY_COMPARE(changed.size(), 2);
        QCOMPARE(phone.network(), Surroundings::Cellular);
    }
};

TEST_IN_OWN_NETWORK(WayOutTest, QCoreApplication)
#include "t_wayout.moc"
