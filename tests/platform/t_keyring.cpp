#include "KeyringServer.h"
#include "platform/Archive.h"
#include "platform/Folders.h"
#include "platform/Keychain.h"
#include <QtTest>

class t_keyring : public QObject
{
    Q_OBJECT
    KeyringServer desktop;
    int lateOpenings = 0;

    // Everything is read anew, as when the program starts again. Returns how long the keyring held it up.
    qint64 restart()
    {
        Keychain::reload();
        lateOpenings = 0;
        QElapsedTimer time;
        time.start();
        Keychain::askForKey();
        Keychain::open([this] { ++lateOpenings; });
        return time.elapsed();
    }
    static QStringList files() { return QDir(Folders::library()).entryList({"Keychain*"}, QDir::Files); }

private slots:
    void init() { desktop.newHome(); }
    void cleanup() { Keychain::reload(); }

    void aLockedKeyringsSecretsAreLateNotLost()
    {
        desktop.start(KeyringServer::Open);
        restart();
        QCOMPARE(Keychain::set("ticket", "first"), Keychain::ok);
        QCOMPARE(Keychain::set("account", "xiaoman"), Keychain::ok);
        QCOMPARE(files().size(), 1);
        QVERIFY(!files().contains("Keychain.key"));     // it lies in the keyring

        desktop.kill();
        QCOMPARE(Keychain::set("ticket", "second"), Keychain::ok);      // an open one isn't needed any more

        desktop.start(KeyringServer::Locked);
        restart();
        QVERIFY(!Keychain::get("ticket"));
        QCOMPARE(Keychain::remove("ticket"), Keychain::notFound);       // signing nobody out
        QCOMPARE(Keychain::set("account", "zhiyuan"), Keychain::ok);
        QTest::qWait(3000);                             // the prompt was cancelled, and it is asked again
        QVERIFY(!Keychain::get("ticket") && lateOpenings == 0);
        restart();
        QCOMPARE(Keychain::get("account"), "zhiyuan");  // it was on the disk
        QVERIFY(desktop.unlock());
        QTRY_COMPARE_WITH_TIMEOUT(lateOpenings, 1, 20000);
        QCOMPARE(Keychain::get("ticket"), "second");
        QCOMPARE(Keychain::get("account"), "zhiyuan");
        QCOMPARE(files().size(), 1);
        restart();
        QCOMPARE(Keychain::get("account"), "zhiyuan");
    }

    void withoutAKeyringTheKeyLiesBesideTheFile()
    {
        restart();                                      // there is a bus, and nobody on it
        QCOMPARE(Keychain::set("ticket", "first"), Keychain::ok);
        restart();
        QCOMPARE(Keychain::get("ticket"), "first");
        QCOMPARE(files(), QStringList({"Keychain.archive", "Keychain.key"}));
        desktop.start(KeyringServer::Open);
        QTRY_COMPARE_WITH_TIMEOUT(lateOpenings, 1, 20000);
        QCOMPARE(Keychain::get("ticket"), "first");
        QCOMPARE(files().size(), 1);
    }

    void aSilentKeyringHoldsNobodyUp()
    {
        desktop.start(KeyringServer::Open);
        restart();
        QCOMPARE(Keychain::set("ticket", "first"), Keychain::ok);
        desktop.pause(true);
        QVERIFY(restart() < 5000);
        QVERIFY(!Keychain::get("ticket"));
        desktop.pause(false);
        QTRY_COMPARE_WITH_TIMEOUT(lateOpenings, 1, 40000);
        QCOMPARE(Keychain::get("ticket"), "first");
    }
};

QTEST_GUILESS_MAIN(t_keyring)
#include "t_keyring.moc"
