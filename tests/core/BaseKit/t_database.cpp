#include "BaseKit/Database.h"
#include <QTemporaryDir>
#include <QtTest>
#include <thread>

class t_database : public QObject
{
    Q_OBJECT
    QTemporaryDir folder;
    const QString things = "CREATE TABLE IF NOT EXISTS things (name TEXT PRIMARY KEY, amount INTEGER, size DOUBLE, data BLOB)";

private slots:
    void keepsWhatItIsGiven()
    {
        const QString path = folder.filePath("values.sqlite");
        const QString name = "'; DROP TABLE things; --";
        {
            Database database(path, {things});
            QCOMPARE(database.insert("INSERT INTO things VALUES (?, ?, ?, ?)", {name, 1LL << 40, 1.5, QByteArray("\0x", 2)}), 1);
            QCOMPARE(database.insert("INSERT INTO things VALUES (?, ?, ?, ?)", {"", {}, {}, {}}), 2);
            QCOMPARE(database.insert("INSERT INTO things (name) VALUES (?)", {name}), 0);      // there already
            QVERIFY(!database.error().isEmpty());
        }
        Database database(path, {things});
        const auto rows = database.rows("SELECT amount AS NAME, * FROM things WHERE name = ?", {name});
        QCOMPARE(rows->size(), 1);
        const Database::Row row = rows->first();
        QCOMPARE(row["Name"], QVariant(name));          // the later of two
        QCOMPARE(row["AMOUNT"], QVariant(1LL << 40));
        QCOMPARE(row["size"], QVariant(1.5));
        QCOMPARE(row["data"], QVariant(QByteArray("\0x", 2)));
        QVERIFY(!row["other"].isValid());
        QVERIFY(!database.rows("SELECT amount FROM things WHERE name = ''")->first()[0].isValid());
        QVERIFY(!database.rows("SELECT nonsense").has_value());
    }

    void changesAllOrNothing()
    {
        Database database(folder.filePath("changes.sqlite"), {things});
        const auto add = [&](const char *name) { return database.execute("INSERT INTO things (name) VALUES (?)", {name}); };
        const auto count = [&] { return database.rows("SELECT count(*) FROM things")->first()[0].toInt(); };
        QVERIFY(!database.transaction([&] { return add("a") && add("a"); }));
        QVERIFY_EXCEPTION_THROWN(database.transaction([&]() -> bool { add("a"); throw std::runtime_error("no"); }), std::runtime_error);
        QCOMPARE(count(), 0);
        std::vector<std::thread> threads;
        for (int t = 0; t < 4; ++t)
            threads.emplace_back([&, t] {
                database.transaction([&] {
                    for (int i = 0; i < 50; ++i)
                        add(QByteArray::number(t * 50 + i));
                    return true;
                });
            });
        for (std::thread &thread : threads)
            thread.join();
        QCOMPARE(count(), 200);
    }

    void setsADamagedFileAside()
    {
        const QString path = folder.filePath("damaged.sqlite");
        const auto overwrite = [&](qint64 from) {
            QFile file(path);
            QVERIFY(file.open(QIODevice::ReadWrite) && file.seek(from));
            file.write(QByteArray(8192, 'x'));
        };
        const auto add = [](Database &database) { return database.insert("INSERT INTO things (name) VALUES (?)", {"a"}); };
        for (const qint64 damage : {0, 4096}) {         // its head; its content
            {
                Database database(path, {things});
                add(database);
            }
            overwrite(damage);
            Database database(path, {things});
            int told = 0;
            database.onDamage = [&] { ++told; };
            const bool isFound = add(database) == 0 || told;
            QVERIFY(isFound);
            QCOMPARE(told, 1);
            QVERIFY(QFile::exists(database.damagedPath()));
            add(database);
            QCOMPARE(database.rows("SELECT * FROM things")->size(), 1);
            database.execute("DELETE FROM things");
        }
        Database nowhere(folder.filePath("no/such/folder.sqlite"));
        QVERIFY(!nowhere.open());
    }
};

QTEST_GUILESS_MAIN(t_database)
#include "t_database.moc"
