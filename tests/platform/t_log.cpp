#include "platform/Clock.h"
#include "platform/Log.h"
#include <QtTest>
#include <thread>

class ListLogger : public Log::Logger
{
public:
    void write(const QString &line) override { lines << line; }
    QStringList lines;
};

static QByteArray contents(const QString &path)
{
    QFile file(path);
    return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
}

class t_log : public QObject
{
    Q_OBJECT
private slots:
    void linesReachTheLoggersThatWantThem()
    {
        const auto all = std::make_shared<ListLogger>(), some = std::make_shared<ListLogger>();
        int made = 0;
        const auto text = [&](const char *text) { ++made; return QString(text); };
        LogInfo("APPStart|", text("nobody listens"));
        QCOMPARE(made, 0);
        Clock::set([] { return 1457922153.123; });
        all->formatter = [](const Log::Message &message) {
            return QString("%1 %2 %3%4 %5").arg(message.level).arg(message.file, message.tag, message.text)
                .arg(message.time.toMSecsSinceEpoch());
        };
        some->levels = 7;
        Log::add(all);
        Log::add(some);
        LogInfo("APPStart|", text("ok"));
        LogDebug("APPStart|", text("detail"));
        Log::flush();
        Log::remove(all);
        LogDebug("APPStart|", text("unheard"));
        LogError("APPStart|", text("bad"));
        Log::flush();
        Log::remove(some);
        Clock::set({});
        QCOMPARE(all->lines, (QStringList{"4 t_log APPStart|ok 1457922153123", "8 t_log APPStart|detail 1457922153123"}));
        QCOMPARE(some->lines, (QStringList{"ok", "bad"}));
        QCOMPARE(made, 3);
    }

    void filesRollBySizeAndTheOldestGo()
    {
        QTemporaryDir folder;
        {
            Log::FileLogger logger(folder.filePath("Logs"));
            QVERIFY(logger.files().isEmpty());
            logger.maximumFileSize = 20;
            logger.maximumFiles = 3;
            for (int i = 0; i < 12; ++i)
                logger.write(QString("line %1").arg(i, 4));     // ten bytes each
            QCOMPARE(logger.files().size(), 3);
            QCOMPARE(contents(logger.files().first()), "line   10\nline   11\n");
            QCOMPARE(contents(logger.files().last()), "line    6\nline    7\n");
            logger.write("one line that is longer than a whole file");
            QCOMPARE(logger.archivedFiles().size(), 2);
            logger.write("short");
        }
        Log::FileLogger next(folder.filePath("Logs"));          // the next run goes on where the last one stopped
        next.write("more");
        QCOMPARE(contents(next.files().first()), "short\nmore\n");
        next.roll();
        next.roll();
        QCOMPARE(next.files(), next.archivedFiles());
        QVERIFY(contents(next.files().first()).endsWith("more\n"));
        next.write("new");
        QCOMPARE(next.archivedFiles().size(), 2);               // whoever rolled may still read them
        next.maximumFileSize = 1;
        next.write("newer");
        QCOMPARE(next.files().size(), 2);
    }

    void manyThreadsWriteWholeLines()
    {
        QTemporaryDir folder;
        const auto logger = std::make_shared<Log::FileLogger>(folder.path());
        Log::add(logger);
        std::vector<std::thread> threads;
        for (int t = 0; t < 4; ++t)
            threads.emplace_back([t] { for (int i = 0; i < 250; ++i) LogInfo("", QString("%1:%2").arg(t).arg(i)); });
        for (std::thread &thread : threads)
            thread.join();
        Log::flush();
        Log::remove(logger);
        const QList<QByteArray> lines = contents(logger->files().first()).trimmed().split('\n');
        QCOMPARE(lines.size(), 1000);
        int next[4] = {};
        for (const QByteArray &line : lines)
            QCOMPARE(line.mid(2).toInt(), next[line[0] - '0']++);
    }
};

QTEST_GUILESS_MAIN(t_log)
#include "t_log.moc"
