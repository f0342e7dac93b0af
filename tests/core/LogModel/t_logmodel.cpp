/*
 * Runs the shared log model against a local test service and checks what stays on disk and what
 * reaches the service. A test calls load(), logs lines and hands them over through submitted(),
 * with faults set in the service to make uploads fail. The clock reads now; pass() moves it and
 * runs delayed calls that have come due, while a bare change of now leaves them waiting. The model
 * and the loggers outlive a test, so cleanup() has to unload, remove and reset them.
 */
#include "LogModel/FileCombine.h"
#include "LogModel/LogFilePackage.h"
#include "LogModel/LogModel.h"
#include "LogModel/RIVOLogFormatter.h"
#include "ServiceApi/ModuleConfig.h"
#include "TestService.h"
#include "Unzipped.h"
#include "platform/Clock.h"
#include "platform/Folders.h"
#include "platform/NotificationCenter.h"
#include "platform/Surroundings.h"
#include <QtTest>

static QByteArray contents(const QString &path)
{
    QFile file(path);
    return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
}

// Sorting makes last() mean the greatest name. QDir::Files leaves out subfolders, so a log
// directory that still holds RetryCache can count as empty.
static QStringList names(const QString &folder, const QString &filter = "*")
{
    return QDir(folder).entryList({filter}, QDir::Files, QDir::Name);
}

static QString retryCache() { return LogModel::defaultDirectory() + "/RetryCache"; }

class t_logmodel : public QObject
{
    Q_OBJECT
    std::unique_ptr<TestHome> home;
    TestService service;
    std::shared_ptr<LogConfig> config;
    LogModel &model = *LogModel::sharedModel();
    double now = 0;

    // Makes a new configuration and reads the service's address again, so it also serves as a
    // restart after unload(). With the interval of 60 a timed resend is expected at 65 s, which is
    // why tests call pass(65).
    void load(int maxRetryTimes = 3)
    {
        config = std::make_shared<LogConfig>();
        config->logEnabled = true;
        config->logLevel = 7;
        config->retryInterval = 60;
        config->maxRetryTimes = maxRetryTimes;
        config->baseUrl = service.url().toString();
        model.loadWithConfig(config);
        model.startFailedRetryProcess();
    }
    // Gives the delivered flag, or nullopt if no callback came within 10 s or more than one came.
    // The extra 20 ms gives a second callback time to show itself; nullopt equals neither true nor
    // false.
    std::optional<bool> submitted(const QVariantMap &fields = {{"uid", "7"}})
    {
        int calls = 0;
        bool delivered = false;
        model.submit(fields, [&](bool arrived) { ++calls, delivered = arrived; });
        const bool came = QTest::qWaitFor([&] { return calls; }, 10000);
        QTest::qWait(20);
        return came && calls == 1 ? std::optional(delivered) : std::nullopt;
    }
    // The clock moves before the delayed calls run, so code in them reads the new time.
    void pass(double seconds)
    {
        now += seconds;
        DelayedCalls::elapse(seconds);
    }
    void reachWiFi()
    {
        Surroundings::phone().setNetwork(Surroundings::Cellular);
        Surroundings::phone().setNetwork(Surroundings::WiFi);
    }
    qsizetype reports() { return service.log("/mobile/report").size(); }
    QString lastZip() const
    {
        const QStringList zips = names(service.data() + "/reports", "*.zip");
        return zips.isEmpty() ? QString() : service.data() + "/reports/" + zips.last();
    }

private slots:
    void init()
    {
        home = std::make_unique<TestHome>();
        // The fixed moment makes time stamps predictable. Its second, 33, holds in zones that
        // differ by whole minutes; day and hour depend on the machine's zone.
        now = 1457922153.123;                           // 14 March 2016
        Clock::set([this] { return now; });
        Surroundings::phone().setNetwork(Surroundings::WiFi);
    }
    void cleanup()
    {
        // The model goes first and the clock last: delayed calls set off by pass() then meet an
        // unloaded model and still read the test's time.
        model.unload();
        for (const auto &logger : Log::loggers())
            Log::remove(logger);
        pass(1e6);                                      // nothing that was scheduled reaches the next test
        service.set({});
        service.clearLog();
        Clock::set({});
    }

    // The getter raises 30 to 60 and writes the result back into the field, so the second
    // comparison reads the raised value. maxRetryTimes has no default, and updateWithConfig() cuts
    // 50 down to 10 while copying.
    void configurationStaysWithinItsBounds()
    {
        LogConfig config;
        QCOMPARE(integer(config.getRetryInterval()), 60);
        QVERIFY(!config.getMaxRetryTimes().isValid());
        for (const auto &[given, read] : {std::pair(30, 60), {60, 60}, {300, 300}}) {
            config.retryInterval = given;
            QCOMPARE(integer(config.getRetryInterval()), read);
            QCOMPARE(integer(config.retryInterval), read);
        }
        config.maxRetryTimes = 50;
        LogConfig copy;
        copy.updateWithConfig(config);
        QCOMPARE(integer(copy.maxRetryTimes), 10);
        QCOMPARE(integer(LogConfig::sharedConfig()->maxLogFileCount), 2);      // the property list is complete
    }

    // A switcher of 0 must leave neither configuration nor loggers, and the text "1" must count as
    // on. The served 5 and 50 are expected as 300 and 10.
    void theServiceSwitchesLogsOn()
    {
        FeedBackConfig feedback;
        feedback.switcher = 0;
        model.loadWithServerConfig(feedback);
        QVERIFY(!model.config() && Log::loggers().empty());
        feedback.switcher = "1";
        feedback.minFeedbackRetryInteval = 5;
        feedback.maxFeedbackRetryTimes = 50;
        model.loadWithServerConfig(feedback);
        QCOMPARE(model.config(), LogConfig::sharedConfig());
        QCOMPARE(integer(model.config()->retryInterval), 300);
        QCOMPARE(integer(model.config()->maxRetryTimes), 10);
        QVERIFY(Log::wanted(Log::Info) && !Log::wanted(Log::Debug));
        model.loadWithServerConfig(feedback);
        QCOMPARE(Log::loggers().size(), 2u);            // loaded twice, written once
        QCOMPARE(LogFilePackage::currentFileLogger()->maximumFileSize, 1048576);
    }

    void aLineTellsWhenHowImportantAndFromWhere()
    {
        const QDateTime time(QDate(2016, 3, 14), QTime(10, 22, 33, 123));
        const auto line = [&](Log::Level level, int context, const QString &tag, const QString &text) {
            return RIVOLogFormatter::formatLogMessage({level, context, tag, text, "MainViewController", "", 1, time});
        };
        QCOMPARE(line(Log::Info, 0, "APPStart|", "ok"), "[03-14 10:22:33:123: I(00)MainViewController] APPStart|ok");
        // Text with %1 and %2 must pass unchanged, which it wouldn't if later QString::arg() calls
        // could still fill it in.
        QCOMPARE(line(Log::Verbose, 123, "", "100%1 %2"), "[03-14 10:22:33:123: V(123)MainViewController] 100%1 %2");
        QVERIFY(!line(Log::Error, 0, "", "http://a.test/?ticket=secret&b=1").contains("secret"));
    }

    // Files are taken in the order given while the sum stays within the limit: 30 + 15 = 45 fits,
    // and 10 more would make 55. The first that doesn't fit ends the work, so 60 before 10
    // combines nothing, and the output of the earlier call must be gone.
    void theFirstFilesWithinFiftyMegabytesAreCombined()
    {
        QTemporaryDir folder;
        const auto file = [&](int megabytes) {
            const QString path = folder.filePath(QString::number(megabytes));
            QFile made(path);
            if (!made.open(QIODevice::WriteOnly) || !made.resize(megabytes * 1024 * 1024))
                qFatal("no room for a file");
            return path;
        };
        const QString combined = folder.filePath("combined.log");
        QVERIFY(FileCombine::combineFiles({file(30), file(15), file(10)}, combined));
        QCOMPARE(QFileInfo(combined).size(), 45 * 1024 * 1024);
        QVERIFY(!FileCombine::combineFiles({file(60), file(10)}, combined));
        QVERIFY(!QFileInfo::exists(combined));
    }

    void feedbackArrivesWithAllThatWasLogged()
    {
        LogError("", "before the service's word");
        QCOMPARE(submitted(), false);                   // not loaded: an answer all the same
        QVERIFY(names(Folders::caches() + "/Logs").isEmpty());
        load();
        LogInfo("APPStart|", "ok");
        LogDebug("", "detail");
        LogWarn("", "two\nlines, 中文");
        QCOMPARE(submitted({{"uid", "7"}, {"content", "看不了"}}), true);
        const auto [name, text] = unzipped(lastZip());
        QVERIFY(QRegularExpression("^log-2016-03-1\\d-\\d\\d-\\d\\d-33-\\d{1,3}\\.log$").match(name).hasMatch());
        const QString stamp = Clock::dateTime().toString("MM-dd HH:mm:ss:zzz");
        QCOMPARE(text, QString("[%1: I(00)t_logmodel] APPStart|ok\n[%1: W(00)t_logmodel] two\nlines, 中文\n").arg(stamp));
        const QString fields = service.data() + "/reports/" + names(service.data() + "/reports", "*.json").last();
        QCOMPARE(QJsonDocument::fromJson(contents(fields)).object()["content"], "看不了");
        // After delivery neither a package nor a log file may stay behind, or the same lines would
        // be sent again.
        QVERIFY(names(LogModel::defaultDirectory()).isEmpty());
        QVERIFY(LogFilePackage::currentFileLogger()->files().isEmpty());

        const QString last = lastZip();
        QCOMPARE(submitted(), true);                    // nothing new to pack: the fields travel alone
        QCOMPARE(lastZip(), last);
    }

    // kept counts the archived requests and, equally, the packages left after the failed
    // submission; scheduled tells whether the failure leads to a timed resend. Code 302 keeps the
    // upload without one, 404 drops it, and a limit of 0 keeps nothing although the failure is of
    // the kind that is resent.
    void whatIsKeptDependsOnTheAnswer_data()
    {
        QTest::addColumn<QJsonObject>("fault");
        QTest::addColumn<int>("maxRetryTimes");
        QTest::addColumn<int>("kept");
        QTest::addColumn<bool>("scheduled");
        const auto code = [](int code) { return QJsonObject{{"values", QJsonObject{{"err_code", code}}}}; };
        QTest::newRow("refused") << code(404) << 3 << 0 << false;
        QTest::newRow("unclear") << code(302) << 3 << 1 << false;
        QTest::newRow("no JSON") << QJsonObject{{"body", "half"}} << 3 << 1 << false;
        QTest::newRow("a hotel's page") << QJsonObject{{"body", "html"}} << 3 << 1 << true;
        QTest::newRow("HTTP error") << QJsonObject{{"status", 500}} << 3 << 1 << true;
        QTest::newRow("no resends wanted") << QJsonObject{{"status", 500}} << 0 << 0 << true;
    }
    void whatIsKeptDependsOnTheAnswer()
    {
        QFETCH(QJsonObject, fault);
        QFETCH(int, maxRetryTimes);
        QFETCH(int, kept);
        QFETCH(bool, scheduled);
        load(maxRetryTimes);
        // Lets the check scheduled by load() run on an empty folder first, so it can't be taken
        // for the resend tested below.
        pass(65);                                       // an earlier run has left nothing
        LogInfo("", "line");
        service.set({{"/mobile/report", fault}});
        QCOMPARE(submitted(), false);
        QCOMPARE(names(retryCache(), "*.request.archived").size(), kept);
        QCOMPARE(names(retryCache(), "*.zip").size(), kept);
        QVERIFY(names(LogModel::defaultDirectory()).isEmpty());

        service.set({});
        const qsizetype before = reports();
        pass(64);
        QTest::qWait(50);
        QCOMPARE(reports(), before);
        pass(1);
        if (scheduled && kept)
            QTRY_VERIFY(names(retryCache()).isEmpty());
        QTest::qWait(50);
        QCOMPARE(reports(), before + (scheduled && kept));
    }

    // Renaming the home folder between two loads shows that a kept upload finds its package
    // without the old absolute path. Time moves through now alone, so the delayed calls stay still
    // and the resend must come from the change of network.
    void aFailedUploadArrivesAfterARestartInAnotherPlace()
    {
        load();
        LogInfo("", "kept line");
        service.stop();
        QCOMPARE(submitted({{"uid", "moved"}}), false);
        model.unload();

        const QString old = Folders::home(), moved = old + "-moved";
        QVERIFY(QDir().rename(old, moved));
        Folders::setHome(moved);
        service.start();
        load();
        now += 59;
        reachWiFi();
        QTest::qWait(50);
        QCOMPARE(reports(), 0);                         // the interval counts from the load
        // The return to the foreground starts the interval anew: 59 s later, 118 s after the load,
        // WiFi must still send nothing.
        NotificationCenter::post(willEnterForegroundNotification);
        now += 59;
        reachWiFi();
        QTest::qWait(50);
        QCOMPARE(reports(), 0);                         // and from the return to the foreground
        // The 60 s are now complete, 59 + 1, but the model is in the background, so reaching WiFi
        // has no effect.
        NotificationCenter::post(didEnterBackgroundNotification);
        now += 1;
        reachWiFi();
        QTest::qWait(50);
        QCOMPARE(reports(), 0);
        NotificationCenter::post(willEnterForegroundNotification);
        now += 60;
        Surroundings::phone().setNetwork(Surroundings::Cellular);
        QTest::qWait(50);
        QCOMPARE(reports(), 0);
        Surroundings::phone().setNetwork(Surroundings::WiFi);
        QTRY_VERIFY(names(retryCache()).isEmpty());
        QCOMPARE(reports(), 1);
        QVERIFY(unzipped(lastZip()).second.endsWith("kept line\n"));
        QDir(moved).removeRecursively();
    }

    void whatAnEarlierRunLeftIsSentByItself()
    {
        load();
        service.set({{"/mobile/report", QJsonObject{{"status", 503}}}});
        QCOMPARE(submitted(), false);
        model.unload();
        // Passed while the model is unloaded and the service still answers 503: a stray resend
        // here would raise the final count from 2 to 3.
        pass(65);
        service.set({});
        load();
        pass(65);
        QTRY_VERIFY(names(retryCache()).isEmpty());
        QCOMPARE(reports(), 2);
    }

    // With maxRetryTimes at 1, three failed resends would use up the turns if an unreachable
    // service counted. An attempt stores the upload again under a new name, so a changed list of
    // one archive shows that it has ended.
    void anOutageTakesNoTurns()
    {
        load(1);
        service.stop();
        QCOMPARE(submitted(), false);
        for (int time = 0; time < 3; ++time) {
            const QStringList before = names(retryCache(), "*.archived");
            pass(65);
            QTRY_VERIFY(names(retryCache(), "*.archived").size() == 1 && names(retryCache(), "*.archived") != before);
        }
        service.start();
        pass(65);
        QTRY_VERIFY(names(retryCache()).isEmpty());
        QCOMPARE(reports(), 1);
    }

    void anUploadIsGivenUpAfterItsTurns_data()
    {
        QTest::addColumn<QJsonObject>("fault");
        QTest::newRow("refused") << QJsonObject{{"status", 503}};
        QTest::newRow("taken without an answer") << QJsonObject{{"drop", true}};
    }
    // The submission is request 1, and a limit of 1 then allows two resends, requests 2 and 3.
    // After request 2 the archive and its package are both there again; after request 3 the folder
    // is empty.
    void anUploadIsGivenUpAfterItsTurns()
    {
        QFETCH(QJsonObject, fault);
        load(1);
        LogInfo("", "line");
        service.set({{"/mobile/report", fault}});
        QCOMPARE(submitted(), false);
        for (int sent = 2; sent <= 3; ++sent) {
            const QStringList before = names(retryCache());
            QCOMPARE(before.size(), 2);
            now += 60;
            reachWiFi();
            QTRY_VERIFY(names(retryCache()) != before);
            QCOMPARE(reports(), sent);
        }
        QVERIFY(names(retryCache()).isEmpty());
    }

    void damagedAndSurplusUploadsGoWithTheirPackages()
    {
        QTemporaryDir folder;
        const QString root = folder.filePath("kept");
        // The packages are empty files, so the archives alone make up the size. A limit of 0 sets
        // no bound, as the three uploads stay.
        const auto push = [&](const QString &uid) {
            const auto upload = std::make_shared<LogSubmitOperation>();
            upload->requestParams = QVariantMap{{"uid", uid}};
            upload->zipFilePath = folder.filePath("package.zip");
            QFile package(text(upload->zipFilePath));
            return package.open(QIODevice::WriteOnly) && FailedRetryManager(root, 0, {}).push(upload);
        };
        QVERIFY(push("a") && push("b") && push("c"));   // at one moment, under different names
        const QStringList archives = names(root, "*.archived");
        QCOMPARE(archives.size(), 3);
        QFile damaged(root + '/' + archives[0]);
        QVERIFY(damaged.resize(damaged.size() / 2));

        // The limit is the halved first archive plus the second, so c no longer fits: a goes as
        // damaged, c as surplus, and b stays.
        const auto kept = FailedRetryManager(root, damaged.size() + QFileInfo(root + '/' + archives[1]).size(), {}).allOperations();
        QCOMPARE(kept.size(), 1);
        QCOMPARE(kept[0].operation->requestParams.toMap()["uid"], "b");
        QCOMPARE(names(root), (QStringList{archives[1], archives[1] + ".zip"}));

        QVERIFY(QFile::remove(root + '/' + archives[1] + ".zip"));
        QCOMPARE(text(FailedRetryManager(root, 0, {}).allOperations().value(0).operation->zipFilePath), "");
    }

    // Newest come first, the empty name is skipped, and a repeated one takes a place of its own:
    // the last five of A B C D E F F, read backwards, are FFEDC.
    void theLastFivePlaysAreRemembered()
    {
        QVERIFY(LogModel::allPlayRecords().isEmpty());
        for (const char *video : {"A", "B", "C", "", "D", "E", "F", "F"})
            LogModel::addPlayRecord(video);
        QString seen;
        for (const QVariant &play : LogModel::allPlayRecords())
            seen += play.toMap()["videoInfo"].toString();
        QCOMPARE(seen, "FFEDC");
        QCOMPARE(LogModel::allPlayRecords()[0].toMap()["timeStamp"], Clock::dateTime().toString("MM-dd HH:mm:ss.zzz"));
    }
};

QTEST_GUILESS_MAIN(t_logmodel)
#include "t_logmodel.moc"
