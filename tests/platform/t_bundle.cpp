#include "platform/Bundle.h"
#include "platform/Device.h"
#include <QtTest>

class t_bundle : public QObject
{
    Q_OBJECT
    QTemporaryDir folder;

    void write(const QString &name, const QByteArray &content)
    {
        QFile file(folder.filePath(name));
        QVERIFY(file.open(QIODevice::WriteOnly));
        file.write(content);
    }

private slots:
    void theProgramKnowsItsVersion()
    {
        QCOMPARE(Bundle::shortVersion(), "5.0.1");
        QCOMPARE(Bundle::version(), "5.0.1.1");
        Bundle::setPath(folder.path());
    }

    void listsAreReadAsWritten()
    {
        const QVariantMap content{{"text", "a <b> & \"天气\"\n"}, {"yes", true}, {"no", false}, {"count", 42LL}, {"part", 1.5},
                                  {"data", QByteArray("\0\1\2", 3)}, {"date", QDateTime::fromSecsSinceEpoch(1457922153).toUTC()},
                                  {"list", QVariantList{"x", QVariantMap{}, QVariantList{}}}};
        QVERIFY(Bundle::writePropertyList(folder.filePath("Settings.plist"), content));
        QCOMPARE(Bundle::propertyList("Settings"), content);
        QVERIFY(Bundle::propertyList("Missing").isEmpty());
        QVERIFY(Bundle::pathForResource("Missing", "plist").isEmpty());
    }

    void brokenListsAreEmptyAndNamed_data()
    {
        QTest::addColumn<QByteArray>("content");
        QTest::newRow("nothing") << QByteArray();
        QTest::newRow("cut off") << QByteArray("<plist><dict><key>a</key><string>b</string>");
        QTest::newRow("no dictionary") << QByteArray("<plist><array/></plist>");
        QTest::newRow("no value") << QByteArray("<plist><dict><key>a</key></dict></plist>");
        QTest::newRow("no number") << QByteArray("<plist><dict><key>a</key><integer>b</integer></dict></plist>");
        QTest::newRow("unknown type") << QByteArray("<plist><dict><key>a</key><set/></dict></plist>");
        QTest::newRow("too deep") << "<plist><dict><key>a</key>" + QByteArray("<array>").repeated(100000);
    }
    void brokenListsAreEmptyAndNamed()
    {
        QFETCH(QByteArray, content);
        write("Broken.plist", content);
        QVERIFY(Bundle::propertyList("Broken").isEmpty());
        write("Broken.json", content);
        QVERIFY(!Bundle::json("Broken").isValid());
    }

    void oneServiceStandsForAllServers()
    {
        write("Hosts.plist", "<plist><dict>"
              "<key>api</key><string>http://api.example:81/v5/%@?a=%d&amp;u=http://x</string>"
              "<key>bare</key><string>https://log.example</string>"
              "<key>list</key><array><string>http://cdn.example/a b</string></array>"
              "<key>other</key><string>see http://x</string><key>count</key><integer>1</integer></dict></plist>");
        const QString api = "http://api.example:81/v5/%@?a=%d&u=http://x";
        QCOMPARE(Bundle::propertyList("Hosts")["api"], api);
        Bundle::setService(QUrl("http://127.0.0.1:8080/"));
        const QVariantMap hosts = Bundle::propertyList("Hosts");
        write("Hosts.json", "[\"http://img.example/1.jpg\"]");
        const QVariantList json = Bundle::json("Hosts").toList();
        Bundle::setService({});
        QCOMPARE(json, QVariantList{"http://127.0.0.1:8080/1.jpg"});
        QCOMPARE(hosts["api"], "http://127.0.0.1:8080/v5/%@?a=%d&u=http://x");
        QCOMPARE(hosts["bare"], "http://127.0.0.1:8080");
        QCOMPARE(hosts["list"], QVariantList{"http://127.0.0.1:8080/a b"});
        QCOMPARE(hosts["other"], "see http://x");
        QCOMPARE(hosts["count"], 1);
    }

    void theSystemVersionReadsAsANumber()
    {
        for (const auto &[version, text] : {std::pair("9.3", "9.300000"), {"9.3.2", "9.300000"}, {"10", "10.000000"}, {"10.0", "10.000000"}}) {
            Device::setSystemVersion(version);
            QCOMPARE(Device::systemVersionText(), text);
        }
    }
};

QTEST_GUILESS_MAIN(t_bundle)
#include "t_bundle.moc"
