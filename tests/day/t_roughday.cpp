/*
 * Leads the application through a bad service, a lost service and a kill, and checks what the
 * screen, the loudspeaker and the service's log then show. Qt Test runs the private slots in the
 * order they are declared, and they share one application, one service and one stored home. So a
 * slot builds on those before it: the slow download begun while the film plays is still wanted
 * when the program is killed, and the last slot looks for its result.
 */
#include "Viewer.h"

// A day on which the world is at its worst. At its end all is as on a good one.
class RoughDay : public Viewer
{
    Q_OBJECT

    void fail(const char *path, const QJsonObject &fault) { service.set({{path, fault}}); }
    // Only the beginning is compared, as the stored file may be longer than the sample. A file
    // that is still shorter does not match, so this waits for the whole film.
    bool isDownloaded() { return comes([&] { return contents(downloadedFilm()).startsWith(sampleFilm()); }); }

private slots:
    void init() { beginStage(); }
    void cleanup() { endStage(); }
    void cleanupTestCase() { endDay(); }

    void aMissingDisplayIsSaidPlainly()
    {
        QProcess lost;
        // The variables go through env and so reach this child alone; the test keeps its own
        // DISPLAY.
        lost.start("env", {"DISPLAY=:9999", "QT_QPA_PLATFORM=wayland", QCoreApplication::applicationDirPath() + "/zoderi"});
        QVERIFY(lost.waitForFinished(patience));
        // The expected sentence has 28 characters; whatever follows it on standard error doesn't
        // count.
        QCOMPARE(lost.readAllStandardError().left(28), "zoderi: there is no display.");
        QCOMPARE(lost.exitCode(), 1);
    }
    void aSignInPageAnswersTheFirstStart()
    {
        QVERIFY(makeFilms());
        fail("/*", {{"body", "html"}});
        QVERIFY(launch());
        QVERIFY(comes(isOn(Home) && asked("/v1/channel/getDetail")));
        service.set({});
        QVERIFY(repeat([&] { desktop.drag({187, 200}, {187, 480}); }, showsHue({10, 450, 170, 150}, 240)));
    }
    void signIn() { QVERIFY(signsIn()); }
    void cardsThatFailedComeByATap()
    {
        const Sign cards = showsHue({30, 80, 300, 250}, 170, 0.8);
        fail("/channel/getWPDetail", {{"drop", true}});
        QVERIFY(goTo(Ace));
        // The request must be seen first. Otherwise the missing cards could merely mean that
        // nothing had been asked yet.
        QVERIFY(comes(asked("/channel/getWPDetail")) && !comes(cards, 3000));
        fail("/channel/getWPDetail", {{"stall", 100}, {"times", 1}});       // the first tap's request falls silent
        QVERIFY(repeat([&] { touch({187, 330}); }, cards));
    }
    void aFilmPlaysOnWithoutTheService()
    {
        QVERIFY(openLink("zoderi://player?videoId=101001"));
        QVERIFY(comes(showsFilmPage() && asked("/media/101/1/0003.ts") && showsHue(player, 205)));
        QVERIFY(tap({307, 325}, asked("/v1/VOD/DownloadList")));
        QVERIFY(comes(shows({12, 254, 80, 2}, orange, 0.4)));
        // Slowness keeps the download under way while the service goes away.
        const QJsonObject slowly{{"rate", 2000}};
        fail("/media/101/1/film.mp4", slowly);
        QVERIFY(tap({345, 276}, asked("/media/101/1/film.mp4")));
        QVERIFY(isHeard());
        service.stop();
        for (int second = 0; second < 20; ++second)
            QVERIFY2(speaker.loudness(1) > 0.005, qPrintable(QString::number(second)));
        service.start();
        fail("/media/101/1/film.mp4", slowly);
        QVERIFY(comes(asked("/media/101/1/0020.ts") && asked("/media/101/1/film.mp4")));
        // The last brackets look at the screen at once, where comes() would wait for the picture.
        QVERIFY(isHeard() && showsHue(player, 205)());
    }
    void anActivityComesBackByItself()
    {
        const QRect bubbles(60, 240, 200, 350);
        QVERIFY(openLink("zoderi://concertplayer?activityId=701&type=0"));
        QVERIFY(comes(showsHue(player, 272) && shows(bubbles, white, 0.3)));
        service.stop();
        QTest::qWait(20000);
        service.start();
        fail("/media/101/1/film.mp4", {{"rate", 2000}});
        QVERIFY(comes(asked("/live/701-0/1/index.m3u8")) && isHeard() && comes(showsHue(player, 272)));
        const QImage before = desktop.picture(bubbles);
        // The place is compared with its own earlier picture, so one changed pixel is enough.
        QVERIFY(comes([&] { return desktop.picture(bubbles) != before; }));
    }
    void aKilledProgramStartsOnceAndEndsItsDownload()
    {
        application.kill();
        // The process must be seen to end before the same QProcess can start again.
        application.waitForFinished();
        service.set({});
        QProcess other;                                 // a double click on the launcher
        run(application);
        // The added "/." spells the same folder differently, so equal paths can't be what tells
        // the two starts apart from strangers.
        run(other, {"--data", home() + "/."});
        // Each comparison counts as 0 or 1, and a process that is still starting counts as
        // running.
        const auto running = [&] { return (application.state() != QProcess::NotRunning) + (other.state() != QProcess::NotRunning); };
        QVERIFY(comes([&] { return running() == 1; }));
        QVERIFY(comes(isOn(Home)) && running() == 1);
        QVERIFY(isDownloaded());
        // Either of the two may be the one that stays. The later slots work with application, so a
        // surviving other gives way to a fresh launch.
        if (other.state() != QProcess::NotRunning) {
            other.terminate();
            QVERIFY(other.waitForFinished(patience) && launch());
        }
    }
    void allIsAsOnAGoodDay()
    {
        QVERIFY(goTo(Home) && comes(showsHue({10, 450, 170, 150}, 240)));
        QVERIFY(goTo(Offline) && comes(showsHue({10, 53, 90, 50}, 205)));
        QVERIFY(goTo(Mine) && comes(showsHue(avatar, 135) && showsHue({18, 270, 82, 44}, 205)));     // what was watched
        QVERIFY(fallsSilent());
        QVERIFY(openLink("zoderi://player?videoId=201006"));
        QVERIFY(comes(asked("/ping", "event=impression")));
        QVERIFY(quit());
        // The program has ended and sends nothing more, so one look at the log is enough.
        QVERIFY(asked("/dispatcher.do", "adout")());    // the player was left in its ads
        readTicket();
        verifyTicketIsSecret();
        verifyNoQmlWarnings();
    }
};

QTEST_GUILESS_MAIN(RoughDay)
#include "t_roughday.moc"
