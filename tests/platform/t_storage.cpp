#include "Shortages.h"
#include "TestService.h"
#include "platform/Archive.h"
#include "platform/Device.h"
#include "platform/Folders.h"
#include "platform/Keychain.h"
#include "platform/RunLoop.h"
#include "platform/UserDefaults.h"
#include <QtTest>
#include <thread>

class Bookmark : public Archivable
{
public:
    QByteArray archiveName() const override { return "Bookmark"; }
    QVariantMap encoded() const override { return {{"title", title}}; }
    void decode(const QVariantMap &fields) override { title = fields["title"].toString(); }
    QString title;
};
static const bool registered = (Archive::registerClass("Bookmark", [] { return ArchivablePtr(new Bookmark); }), true);

static QByteArray contents(const QString &path)
{
    QFile file(path);
    return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
}

static void overwrite(const QString &path, const QByteArray &bytes)
{
    QFile file(path);
    QVERIFY(file.open(QIODevice::WriteOnly));
    file.write(bytes);
}

static QVariantMap everything()
{
    const auto bookmark = std::make_shared<Bookmark>();
    bookmark->title = "片头";
    return {{"none", QVariant()}, {"yes", true}, {"no", false}, {"small", -5}, {"huge", quint64(-1)}, {"part", 0.25},
            {"text", "天气"}, {"no text", QString()}, {"bytes", QByteArray("\0\xff", 2)}, {"when", QDateTime::fromMSecsSinceEpoch(1457922153123)},
            {"list", QVariantList{1, QVariantMap{{"deep", QVariantList{}}}}},
            {"object", QVariant::fromValue(ArchivablePtr(bookmark))}};
}

class t_storage : public QObject
{
    Q_OBJECT
private slots:
    void archivesGiveBackWhatTheyWereGiven()
    {
        QVariantMap given = everything();
        const QByteArray bytes = *Archive::bytes(given);
        QVariantMap read = Archive::value(bytes)->toMap();
        QCOMPARE(*Archive::bytes(read), bytes);
        const auto bookmark = std::dynamic_pointer_cast<Bookmark>(read.take("object").value<ArchivablePtr>());
        QVERIFY(bookmark);
        QCOMPARE(bookmark->title, "片头");
        given.remove("object");
        QCOMPARE(read, given);
        QCOMPARE(read["huge"].toULongLong(), quint64(-1));
        QVERIFY(!Archive::bytes(QVariantList{1, QVariant::fromValue(QPoint())}));
    }

    void damagedArchivesAreRefused()
    {
        const QByteArray whole = *Archive::bytes(everything());
        for (qsizetype size = 0; size < whole.size(); ++size)
            QVERIFY2(!Archive::value(whole.left(size)), qPrintable(QString::number(size)));
        QVERIFY(!Archive::value(whole + 'x'));
        for (qsizetype at = 0; at < whole.size(); ++at)         // any answer will do, a crash or a huge allocation won't
            for (const char other : {'\0', '\x08', '\xff'}) {
                QByteArray damaged = whole;
                damaged[at] = other;
                Archive::value(damaged);
            }
        QByteArray deep = QByteArray("ZKA1") + QByteArray("\x08\0\0\0\x01", 5).repeated(100000) + '\0';
        QVERIFY(!Archive::value(deep));
        deep.replace("ZKA1", "ZKA2");
        QVERIFY(!Archive::value(deep));
    }

    void filesTellMissingFromDamaged()
    {
        TestHome home;
        const QString path = Folders::documents() + "/list.archive";
        QCOMPARE(Archive::read(path).found, Archive::Found::Nothing);
        QVERIFY(Archive::write(path, 7));
        QCOMPARE(Archive::read(path).value.toInt(), 7);
        overwrite(path, "ZKA");
        QCOMPARE(Archive::read(path).found, Archive::Found::Damaged);
        QVERIFY(!Archive::readOrSetAside(path).isValid());
        QCOMPARE(Archive::read(path).found, Archive::Found::Nothing);
        QCOMPARE(contents(path + ".damaged"), "ZKA");
        QVERIFY(!Archive::write(Folders::home() + "/missing/list.archive", 7));
    }

    void aFullDiskLeavesTheOldFile()
    {
        TestHome home;
        const QString path = Folders::documents() + "/list.archive";
        Keychain::reload();
        QVERIFY(Archive::write(path, 7));
        QCOMPARE(Keychain::set("receipts", "one"), Keychain::ok);
        QVERIFY(!during<FullDisk>([&] { return Archive::write(path, 8); }));
        QCOMPARE(during<FullDisk>([] { return Keychain::set("receipts", "two"); }), Keychain::notWritten);
        QCOMPARE(Archive::read(path).value.toInt(), 7);
        QCOMPARE(QDir(Folders::documents()).entryList(QDir::Files), QStringList("list.archive"));
        QCOMPARE(Keychain::get("receipts"), "two");     // it counts, and goes to the disk with the next
        Keychain::reload();
        QCOMPARE(Keychain::get("receipts"), "one");
        Keychain::reload();
    }

    void aFullDiskHasRoomForWhatTheViewerDoes()
    {
        const QTemporaryDir disk;
        const QString command = "mount -t tmpfs -o size=4m none \"$1\" || exit 77; exec \"$0\" full \"$1\"";
        const int code = QProcess::execute("unshare", {"-rm", "sh", "-c", command, QCoreApplication::applicationFilePath(), disk.path()});
        if (code == 77 || code == 1 || code == -2)
            QSKIP("no disk of its own can be had here");
        QCOMPARE(code, 0);
    }

    void whatCannotBeOpenedIsLeftAlone()
    {
        TestHome home;
        const QString path = Folders::documents() + "/list.archive";
        const auto restart = [] { UserDefaults::reload(), Keychain::reload(); };
        restart();
        QVERIFY(Archive::write(path, 7));
        UserDefaults::set("kept", 1);
        UserDefaults::set("removed", 1);
        QVERIFY(UserDefaults::synchronize());
        QCOMPARE(Keychain::set("receipts", "one"), Keychain::ok);
        restart();
        QVERIFY(during<NoDescriptors>([&] {
            UserDefaults::set("new", 2);
            UserDefaults::remove("removed");
            return !Archive::readOrSetAside(path).isValid() && !Keychain::get("receipts") && !UserDefaults::synchronize();
        }));

        QVERIFY(!Archive::write(path, 0));              // by someone who never saw the 7
        QCOMPARE(Archive::read(path).value.toInt(), 7);
        QVERIFY(Archive::write(path, 8));
        QCOMPARE(Keychain::get("receipts"), "one");
        QVERIFY(UserDefaults::synchronize());
        restart();
        QCOMPARE(UserDefaults::value("kept"), 1);
        QCOMPARE(UserDefaults::value("new"), 2);
        QVERIFY(!UserDefaults::value("removed").isValid());
        QCOMPARE(QDir(Folders::library()).entryList({"*.damaged*"}), QStringList());
        restart();
    }

    void settingsAreOnDiskWhenSynchronizeReturns()
    {
        TestHome home;
        UserDefaults::set("nonwifi", "0");
        UserDefaults::set("gone", 1);
        UserDefaults::remove("gone");
        UserDefaults::set("odd", QPoint());             // refused, and nothing else is lost by it
        UserDefaults::registerDefault("nonwifi", "1");
        UserDefaults::registerDefault("UserAgent", "phone");
        QVERIFY(UserDefaults::synchronize());
        UserDefaults::set("nonwifi", "lost");
        UserDefaults::reload();
        QCOMPARE(UserDefaults::value("nonwifi"), "0");
        QCOMPARE(UserDefaults::value("UserAgent"), "phone");
        QVERIFY(!UserDefaults::value("gone").isValid());
        QVERIFY(!UserDefaults::value("odd").isValid());
        UserDefaults::registerDefault("UserAgent", {});
    }

    void settingsAreSavedWithoutBeingAsked()
    {
        TestHome home;
        UserDefaults::set("count", 3);
        DelayedCalls::elapse(2);
        QTRY_COMPARE(Archive::read(Folders::library() + "/UserDefaults.archive").value.toMap()["count"].toInt(), 3);
    }

    void damagedSettingsAreSetAside()
    {
        TestHome home;
        const QString path = Folders::library() + "/UserDefaults.archive";
        overwrite(path, "nonsense");
        QVERIFY(!UserDefaults::value("a").isValid());
        UserDefaults::set("a", 1);
        QVERIFY(UserDefaults::synchronize());
        QCOMPARE(contents(path + ".damaged"), "nonsense");
    }

    void settingsFromManyThreadsAllArrive()
    {
        TestHome home;
        std::vector<std::thread> threads;
        for (int t = 0; t < 4; ++t)
            threads.emplace_back([t] {
                for (int i = 0; i < 20; ++i) {
                    UserDefaults::set(QString("%1.%2").arg(t).arg(i), i);
                    if (i % 5 == 0)
                        UserDefaults::synchronize();
                }
                UserDefaults::synchronize();
            });
        for (std::thread &thread : threads)
            thread.join();
        QCOMPARE(Archive::read(Folders::library() + "/UserDefaults.archive").value.toMap().size(), 80);
    }

    void nobodyElseLooksIntoTheFolders()
    {
        TestHome home;
        const QString path = Folders::documents();
        QVERIFY(QFile::setPermissions(path, QFile::Permissions(0x7755)));   // as earlier versions made it
        for (const QString &folder : {Folders::documents(), Folders::library(), Folders::temporary()})
            QCOMPARE(QFile::permissions(folder) & QFile::Permissions(0x0077), QFile::Permissions());
    }

    void secretsAreHiddenAndReplacedInOneStep()
    {
        TestHome home;
        const QString store = Folders::library() + "/Keychain.archive", key = Folders::library() + "/Keychain.key";
        QVERIFY(!Keychain::get("zoderi.iphone.account"));
        QCOMPARE(Keychain::remove("zoderi.iphone.account"), Keychain::notFound);
        QCOMPARE(Keychain::set("zoderi.iphone.account", "the first ticket"), Keychain::ok);
        QCOMPARE(Keychain::set("zoderi.iphone.account", "the second ticket"), Keychain::ok);
        QCOMPARE(Keychain::set("receipts", "paid"), Keychain::ok);
        for (const QString &path : {store, key}) {
            QCOMPARE(QFile::permissions(path) & (QFile::ReadGroup | QFile::ReadOther | QFile::WriteGroup | QFile::WriteOther),
                     QFile::Permissions());
            QVERIFY(!contents(path).contains("ticket") && !contents(path).contains("account"));
        }
        Keychain::reload();
        QCOMPARE(Keychain::get("zoderi.iphone.account"), "the second ticket");
        QCOMPARE(Keychain::remove("receipts"), Keychain::ok);
        Keychain::reload();
        QVERIFY(!Keychain::get("receipts"));

        QVERIFY(QFile::rename(key, key + ".away") && QDir().mkdir(key));      // no key can be written now
        QCOMPARE(Keychain::set("zoderi.iphone.account", "the third"), Keychain::notWritten);
        QVERIFY(QDir().rmdir(key) && QFile::rename(key + ".away", key));
        Keychain::reload();
        QCOMPARE(Keychain::get("zoderi.iphone.account"), "the second ticket");
    }

    void changedSecretsAreNoticedAndSetAside()
    {
        TestHome home;
        const QString store = Folders::library() + "/Keychain.archive";
        Keychain::set("a", "secret");
        QByteArray changed = contents(store);
        changed.back() ^= 1;
        overwrite(store, changed);
        Keychain::reload();
        QVERIFY(!Keychain::get("a"));
        QCOMPARE(Keychain::set("a", "again"), Keychain::ok);
        QCOMPARE(contents(store + ".damaged"), changed);
        Keychain::reload();
        QCOMPARE(Keychain::get("a"), "again");
    }

    void theInstallationIsKnownByItsHome()
    {
        QString first;
        {
            TestHome home;
            first = Device::installationId();
            QVERIFY(QRegularExpression("^[0-9A-F]{8}(-[0-9A-F]{4}){3}-[0-9A-F]{12}$").match(first).hasMatch());
            QVERIFY(Device::advertisingId() != first);
            QCOMPARE(contents(Folders::library() + "/InstallationId").trimmed(), first.toLatin1());
            QCOMPARE(Device::installationId(), first);
        }
        TestHome other;
        QVERIFY(Device::installationId() != first);
        overwrite(Folders::library() + "/AdvertisingId", "6ba7b810-9dad-11d1-80b4-00c04fd430c8");
        QCOMPARE(Device::advertisingId(), "6BA7B810-9DAD-11D1-80B4-00C04FD430C8");
    }
};

// "full HOME": fills that disk. 0 when all changes are stored then, and no copy is.
static int fillDisk(const QString &home)
{
    Folders::setHome(home);
    const QString list = Folders::documents() + "/list.archive", copy = Folders::caches() + "/picture";
    bool isRight = Archive::write(list, -1);
    QFile film(home + "/film");
    for (isRight &= film.open(QFile::WriteOnly | QFile::Unbuffered); film.write(QByteArray(4096, 'x')) > 0;) {}
    for (int i = 0; i < 100; ++i)
        isRight &= !Archive::writeFile(copy, QByteArray(100000, 'x')) && Archive::write(list, QByteArray(50000, char(i)));
    return isRight && Archive::read(list).value == QByteArray(50000, 99) ? 0 : 3;
}

int main(int argc, char **argv)
{
    QCoreApplication application(argc, argv);
    if (argc == 3 && qstrcmp(argv[1], "full") == 0)
        return fillDisk(application.arguments()[2]);
    t_storage test;
    return QTest::qExec(&test, argc, argv);
}
#include "t_storage.moc"
