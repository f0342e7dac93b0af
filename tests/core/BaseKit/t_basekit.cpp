#include "BaseKit/Digest.h"
#include "BaseKit/HumanInterval.h"
#include "BaseKit/KeyChainUtils.h"
#include "BaseKit/Value.h"
#include "unused/core/RandomArray.h"
#include "unused/core/Texts.h"
#include "BaseKit/YRSafeMutableArray.h"
#include "BaseKit/YRSafeMutableDictionary.h"
#include "TestService.h"
#include "platform/Clock.h"
#include "platform/Keychain.h"
#include <QtTest>
#include <thread>

class BaseKitTest : public QObject
{
    Q_OBJECT
    TestHome home;
private slots:
    void cleanup() { Clock::set({}); }

    void digests()
    {
        QCOMPARE(md5StringFromString("abc"), "900150983cd24fb0d6963f7d28e17f72");
        QCOMPARE(md5StringFromString(QString::fromUtf8("abc\0def", 7)), "900150983cd24fb0d6963f7d28e17f72");
        QVERIFY(md5StringFromString("").isNull());
        QCOMPARE(MD5EncodedString(QString("abc")), "900150983CD24FB0D6963F7D28E17F72");
        QCOMPARE(HMACSHA1EncodedDataWithKey(QByteArray("what do ya want for nothing?"), "Jefe").toHex(),
                 "effcdf6ae5eb2fa2d27416d5f184df9c259a7c79");
        QCOMPARE(base64EncodedString("电视"), "55S16KeG");
        QCOMPARE(URLEncodedString("a-b_c.d~ =,!$&'()*+;@?\n\"<>#\t:/%[电"),
                 "a-b_c.d~%20%3D%2C%21%24%26%27%28%29%2A%2B%3B%40%3F%0A%22%3C%3E%23%09%3A%2F%25%5B%E7%94%B5");
    }

    void aTextReadsAsTheNumberItBeginsWith()
    {
        const struct { const char *words; double number; qint64 integer; } texts[] = {
            {" 12.5 GB", 12.5, 12}, {"+3", 3, 3}, {"-7集", -7, -7}, {"1,5", 1, 1}, {".5", 0.5, 0}, {"2e3", 2000, 2}, {"0x10", 0, 0},
            {"info", 0, 0}, {"nan", 0, 0}, {"", 0, 0}, {"第3集", 0, 0}, {"9223372036854775807", 0x1p63, std::numeric_limits<qint64>::max()}};
        for (const auto &[words, asNumber, asInteger] : texts)
            QVERIFY2(number(QString(words)) == asNumber && integer(QString(words)) == asInteger, words);
    }

    void howLongAgo_data()
    {
        QTest::addColumn<QDateTime>("date");
        QTest::addColumn<QString>("words");
        QTest::addColumn<int>("unit");
        const QDateTime now = QDateTime({2024, 3, 31}, {12, 0});
        QTest::newRow("now") << now << "" << -1;
        QTest::newRow("10 s") << now.addSecs(-10) << "刚刚" << 0;
        QTest::newRow("20 s") << now.addSecs(-20) << "20秒前" << 1;
        QTest::newRow("3 min") << now.addSecs(-180) << "3分钟前" << 2;
        QTest::newRow("26 h") << now.addSecs(-26 * 3600) << "1天前" << 4;
        QTest::newRow("15 days") << now.addDays(-15) << "2周前" << 5;
        QTest::newRow("a month that ends earlier") << QDateTime({2024, 2, 29}, {12, 0}) << "1月前" << 6;
        QTest::newRow("not quite a year") << QDateTime({2023, 3, 31}, {12, 1}) << "11月前" << 6;
        QTest::newRow("2 years") << QDateTime({2022, 1, 1}, {0, 0}) << "2年前" << 7;
        QTest::newRow("soon") << now.addSecs(1800) << "刚刚" << 0;
        QTest::newRow("in 2 h") << now.addSecs(7200) << "-2小时前" << 3;
    }
    void howLongAgo()
    {
        QFETCH(QDateTime, date);
        QFETCH(QString, words);
        Clock::set([] { return double(QDateTime({2024, 3, 31}, {12, 0}).toSecsSinceEpoch()); });
        int unit = -1, relative = -1;
        QCOMPARE(humanIntervalSinceNow(date, 15, &unit, &relative), words);
        QTEST(unit, "unit");
    }

    void texts()
    {
        QCOMPARE(stringFromTimeInterval(3725.9), "01:02:05");
        QCOMPARE(standardDatetime(QDateTime({2024, 12, 30}, {8, 5})), "2024-12-30 08:05:00");
        qsizetype position = 0;
        QCOMPARE(stringBetween("a[b]c[d]", &position, "[", "]"), "b");
        QCOMPARE(position, 4);
        QCOMPARE(stringBetween("a[b]c[d]", &position, "[", "]"), "d");
        QVERIFY(stringBetween("a[b]c[d]", &position, "[", "]").isNull());
        QVERIFY(stringBetween("<a>", nullptr, "<a>", ">").isNull());       // the closing one lies in the opening one
        QCOMPARE(stringFromHexDataString("414", QStringDecoder::Utf8), "A");
        QCOMPARE(stringFromHexDataString("E794B5", QStringDecoder::Utf8), "电");
        QVERIFY(stringFromHexDataString("E794", QStringDecoder::Utf8).isNull());
        QVERIFY(!stringFromHexDataString("4", QStringDecoder::Utf8).isNull());
        QList<int> shuffled{1, 2, 3, 4, 5};
        randomArray(shuffled);
        std::sort(shuffled.begin(), shuffled.end());
        QCOMPARE(shuffled, (QList<int>{1, 2, 3, 4, 5}));
    }

    void keychainKeepsOneObjectPerName()
    {
        const QString name = "zoderi.iphone.test";
        QVERIFY(!KeyChainUtils::load(name).isValid());
        QCOMPARE(KeyChainUtils::save(name, QVariantMap{{"account", "first"}}), 0);
        QCOMPARE(KeyChainUtils::save(name, QVariantMap{{"account", "second"}}), 0);
        QVERIFY(KeyChainUtils::save(name, QPoint(1, 1)) != 0);             // can't be archived: the old one stays
        Keychain::reload();
        QCOMPARE(KeyChainUtils::load(name).toMap().value("account"), "second");
        Keychain::set(name, "no archive");
        QVERIFY(!KeyChainUtils::load(name).isValid());
        QCOMPARE(KeyChainUtils::remove(name), 0);
        QVERIFY(!KeyChainUtils::load(name).isValid());
    }

    void lockedContainersTakeWhatComes()
    {
        YRSafeMutableArray array({1, 2, 3});
        array.insertObject(4, 10);
        array.replaceObjectAtIndex(5, 9);
        array.addObject({});
        QCOMPARE(array.copy(), (QVariantList{1, 2, 3, 4}));
        QVERIFY(!array.objectAtIndex(4).isValid());
        QCOMPARE(array.indexOfObject(7), NotFound);
        QCOMPARE(array.indexOfObject({}), NotFound);
        array.removeObjectAtIndex(4);
        array.removeObjectAtIndex(0);
        QVERIFY(array.count() == 3 && !array.containsObject(1));
        array.removeAllObjects();
        array.removeLastObject();

        YRSafeMutableDictionary map({1, 2, {}, 3}, {"a", "a", "b", QString()});
        QCOMPARE(map.copy(), (QVariantMap{{"a", 1}}));
        map.setObject({}, "a");
        QCOMPARE(map.objectForKey("a"), 1);
        map.removeObjectForKey("a");
        QCOMPARE(map.count(), 0);
        map.setObject(5, "");
        map.removeObjectForKey({});
        QCOMPARE(map.objectForKey(""), 5);
        QVERIFY(!map.objectForKey({}).isValid());
    }

    void lockedContainersHoldUnderThreads()
    {
        YRSafeMutableArray array;
        YRSafeMutableDictionary map;
        map.setObject(0, "sum");
        std::vector<std::thread> threads;
        for (int t = 0; t < 4; ++t)
            threads.emplace_back([&, t] {
                for (int i = 0; i < 2000; ++i) {
                    array.addObject(i);
                    map.setObject(i, QString::number(t * 2000 + i));
                    std::lock_guard together(map);                         // reading and writing count as one
                    map.setObject(map.objectForKey("sum").toInt() + 1, "sum");
                }
            });
        for (std::thread &thread : threads)
            thread.join();
        QCOMPARE(array.count(), 8000);
        QCOMPARE(map.count(), 8001);
        QCOMPARE(map.objectForKey("sum"), 8000);
    }
};

QTEST_GUILESS_MAIN(BaseKitTest)
#include "t_basekit.moc"
