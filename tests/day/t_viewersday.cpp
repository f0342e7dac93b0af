#include "Desktop.h"
#include "SoundServer.h"
#include "TestService.h"
#include "Unzipped.h"
#include "platform/Http.h"
#include <QDeadlineTimer>
#include <QDirIterator>
#include <QJsonDocument>
#include <QRegularExpression>
#include <functional>
#include <zlib.h>

// The built application, used from outside for one day. Each stage builds on those before it, so the first that fails
// ends the day, and leaves a picture of the screen and the application's output beside this program.
namespace {
using Sign = std::function<bool()>;
constexpr int patience = 90000;

// Places are points of the 375 x 667 window.
enum Tab { Home, Search, Ace, Offline, Mine };
constexpr QRgb orange = 0xf06000, gold = 0xc38a38, white = 0xffffff, pageGrey = 0xf4f5f9, barGrey = 0x303133;
constexpr QRect player(0, 0, 375, 210), avatar(40, 58, 20, 8), star(255, 317, 16, 16), reminderSwitch(318, 158, 10, 12);

bool isNear(QRgb a, QRgb b)
{
    return std::max({abs(qRed(a) - qRed(b)), abs(qGreen(a) - qGreen(b)), abs(qBlue(a) - qBlue(b))}) <= 5;
}

Sign operator&&(Sign a, Sign b) { return [=] { return a() && b(); }; }
Sign operator||(Sign a, Sign b) { return [=] { return a() || b(); }; }
Sign operator!(Sign sign) { return [=] { return !sign(); }; }

bool comes(const Sign &sign, int milliseconds = patience)
{
    for (const QDeadlineTimer end(milliseconds); !sign(); QTest::qWait(50))
        if (end.hasExpired())
            return false;
    return true;
}

// Does something harmless until its effect is seen, ever more rarely: a page that is still moving takes no taps.
bool repeat(const std::function<void()> &action, const Sign &effect, int pause = 8000)
{
    const QDeadlineTimer end(patience);
    for (; !end.hasExpired(); pause += 4000) {
        action();
        if (comes(effect, pause))
            return true;
    }
    return false;
}

QByteArray contents(const QString &path)
{
    QFile file(path);
    return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
}

// What a file says: its bytes, or what is packed in it with zip or gzip.
QByteArray unpacked(const QString &path)
{
    if (contents(path).startsWith("PK\3\4"))
        return unzipped(path).second.toUtf8();
    QByteArray bytes;
    const gzFile file = gzopen(QFile::encodeName(path), "rb");      // reads any other file as it is
    char block[65536];
    for (int size; (size = gzread(file, block, sizeof block)) > 0;)
        bytes.append(block, size);
    gzclose(file);
    return bytes;
}
}

class ViewersDay : public QObject
{
    Q_OBJECT
    Desktop desktop;
    SoundServer speaker;
    TestService service;
    QTemporaryDir folder;
    QProcess application;
    QString window, ticket;
    QList<QJsonObject> earlierRequests;
    bool hasFailed = false;

    QString home() const { return folder.filePath("home"); }
    QString output() const { return folder.filePath("output.log"); }

    void run(QProcess &process, const QStringList &arguments = {})
    {
        QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
        for (const char *name : {"QT_QPA_PLATFORM", "QT_QUICK_BACKEND", "QT_SCALE_FACTOR", "QT_LOGGING_RULES"})
            environment.remove(name);
        environment.insert("DBUS_SESSION_BUS_ADDRESS", "disabled:");        // not the user's keyring
        process.setProcessEnvironment(environment);
        process.setProcessChannelMode(QProcess::MergedChannels);
        process.setStandardOutputFile(output(), QIODevice::Append);
        process.setChildProcessModifier([] { prctl(PR_SET_PDEATHSIG, SIGKILL); });
        process.start(QCoreApplication::applicationDirPath() + "/zoderi",
                      QStringList{"--service", service.url().toString(), "--data", home()} + arguments);
    }
    bool launch()
    {
        run(application);
        if (!comes([&] { return !(window = desktop.window("^Zoderi$")).isEmpty(); }))
            return false;
        desktop.place(window, {0, 0});
        desktop.focus(window);
        return true;
    }
    bool quit()
    {
        application.terminate();
        return application.waitForFinished(patience) && application.exitStatus() == QProcess::NormalExit && application.exitCode() == 0;
    }
    bool openLink(const QString &link)
    {
        QProcess second;
        run(second, {"--open", link});
        return second.waitForFinished(patience) && second.exitCode() == 0;
    }

    // In this stage.
    Sign asked(const QString &path, const QString &with = {})
    {
        return [=, this] {
            return std::ranges::any_of(service.log(path), [&](const QJsonObject &request) {
                return (request["query"].toString() + '&' + request["body"].toString()).contains(with);
            });
        };
    }
    // Of that part's pixels, at least the share is such.
    Sign shows(QRect part, std::function<bool(QRgb)> isSuch, double share)
    {
        return [=, this] {
            const QImage picture = desktop.picture(part);
            int count = 0;
            for (int y = 0; y < part.height(); ++y)
                for (int x = 0; x < part.width(); ++x)
                    count += isSuch(picture.pixel(x, y));
            return count >= share * part.width() * part.height();
        };
    }
    Sign shows(QRect part, QRgb colour, double share = 0.9)
    {
        return shows(part, [=](QRgb pixel) { return isNear(pixel, colour); }, share);
    }
    // Every sample picture and film is a landscape in one hue.
    Sign showsHue(QRect part, int hue, double share = 0.4)
    {
        return shows(part, [=](QColor pixel) {
            return pixel.hsvSaturation() > 60 && pixel.value() > 30 && abs((pixel.hsvHue() - hue + 540) % 360 - 180) < 25;
        }, share);
    }
    Sign isOn(Tab tab) { return shows({tab * 75 + 25, 622, 26, 26}, orange, 0.02) && shows({0, 622, 12, 40}, white); }
    Sign showsTabs()
    {
        return [this] { return isOn(Home)() || isOn(Search)() || isOn(Offline)() || isOn(Mine)(); };
    }
    Sign showsFilmPage() { return shows({70, 246, 45, 3}, orange, 0.3) && showsHue({10, 440, 100, 80}, 255); }

    void awaitStillness(QRect around)
    {
        QImage last;
        int same = 0;
        comes([&] {
            const QImage now = desktop.picture(around);
            same = now == std::exchange(last, now) ? same + 1 : 0;
            return same >= 7;
        }, 5000);
    }
    void touch(QPoint at)
    {
        awaitStillness({at - QPoint(30, 20), QSize(60, 40)});
        desktop.tap(at);
    }
    bool tap(QPoint at, const Sign &effect) { return repeat([&] { touch(at); }, effect); }
    // A second tap would take the first back, so it comes only when that is surely lost.
    bool toggle(QPoint at, const Sign &effect) { return repeat([&] { touch(at); }, effect, patience / 3); }
    bool write(QPoint field, const char *text, const Sign &effect)
    {
        return repeat([&] {
            touch(field);
            touch(field);                               // a button may have given way to the field by now
            desktop.press("ctrl+a");
            desktop.type(text);
            desktop.press("Return");
        }, effect);
    }
    bool goTo(Tab tab)
    {
        const Sign tabs = showsTabs();
        for (const QDeadlineTimer end(patience); !end.hasExpired(); desktop.press("Escape"))
            if (comes(tabs, 1000) && repeat([&] { touch({tab * 75 + 37, 645}); }, isOn(tab) || !tabs) && isOn(tab)())
                return true;
        return false;
    }
    bool isHeard() { return comes([this] { return speaker.loudness(0.1) > 0.005; }); }
    bool fallsSilent() { return comes([this] { return speaker.loudness(0.6) == 0; }); }
    // The rows of the user tab are counted from its end, where the last one is 0.
    bool openEntry(int row, const Sign &effect)
    {
        return repeat([&] {
            if (!goTo(Mine))
                return;
            desktop.scrollDown({200, 500});
            awaitStillness({0, 210, 375, 400});
            int lastIcon = 612;
            while (lastIcon > 300 && !shows({15, lastIcon, 20, 1}, orange, 0.05)())
                --lastIcon;
            desktop.tap({150, lastIcon - 8 - 53 * row});
        }, effect);
    }
    bool openSettings() { return openEntry(1, shows({45, 630, 80, 28}, orange)); }
    // In the window behind F1, which stays open beside the phone.
    bool chooseNetwork(int row, const QByteArray &logged)
    {
        QString panel;
        const Sign isOpen = [&] { return !(panel = desktop.window("^Zoderi: ")).isEmpty(); };
        if (!isOpen() && !repeat([&] { desktop.press("F1"); }, isOpen, patience / 3))
            return false;
        desktop.place(panel, {700, 0});
        const qsizetype before = contents(output()).size();
        const bool isChosen = toggle({900, 80}, shows({900, 260, 60, 20}, white))
            && tap({900, 125 + 48 * row}, [&] { return contents(output()).indexOf(logged, before) >= 0; });
        desktop.focus(window);
        return isChosen;
    }
    QString downloadedFilm() const { return home() + "/Documents/DownLoad/Movie/山海行.MP4"; }
    // The launch screen stays ten seconds at most.
    void lengthenLaunchAd() { service.set({{"/json/app/boot", QJsonObject{{"values", QJsonObject{{"data.duration", 10}}}}}}); }

    // It is in none of the application's files, in none that were uploaded, and in no report.
    void verifyTicketIsSecret()
    {
        const QByteArray wide(reinterpret_cast<const char *>(ticket.utf16()), ticket.size() * 2 - 1);   // in either byte order
        for (const QString &place : {folder.path(), service.data() + "/reports"}) {
            for (QDirIterator files(place, QDir::Files | QDir::Hidden, QDirIterator::Subdirectories); files.hasNext();) {
                const QByteArray bytes = unpacked(files.next());
                QVERIFY2(!bytes.contains(ticket.toLatin1()) && !bytes.contains(wide), qPrintable(files.filePath()));
            }
        }
        const QRegularExpression report(R"(\.(php|gif|do|cgi)$|^/(rpt|ping|audit_bxr\.html|v1/t|v1/r|mobile/report)$)");
        int reports = 0, calls = 0;
        for (const QJsonObject &request : std::as_const(earlierRequests)) {
            const QByteArray whole = QJsonDocument(request).toJson();
            const bool isReport = request["path"].toString().contains(report), hasTicket = whole.contains(ticket.toLatin1());
            QVERIFY2(!(isReport && hasTicket), whole);
            QVERIFY2(!whole.toLower().contains("\"content-encoding\""), "a packed request would hide it: " + whole);
            reports += isReport;
            calls += hasTicket;
        }
        QVERIFY(reports > 0 && calls > 0);
    }

private slots:
    void init()
    {
        if (hasFailed)
            QSKIP("an earlier stage failed");
        earlierRequests += service.log();
        service.clearLog();
    }
    void cleanup()
    {
        if (!QTest::currentTestFailed())
            return;
        hasFailed = true;
        const QString kept = QCoreApplication::applicationDirPath() + "/day-" + QTest::currentTestFunction();
        desktop.picture().save(kept + ".png");
        QFile::remove(kept + ".log");
        QFile::copy(output(), kept + ".log");
        qWarning("see %s.png and .log", qPrintable(kept));
    }
    void cleanupTestCase()
    {
        application.kill();
        application.waitForFinished();
    }

    void firstLaunchShowsTheHomePage()
    {
        // Films are made when first asked for, which takes longer than a player waits.
        for (const char *clip : {"ad1/1", "ad2/1", "101/1", "701-0/1", "801-0/1", "601-0/2"}) {
            HttpRequest request;
            request.url = service.url().resolved(QUrl(QString("/media/%1/index.m3u8").arg(clip)));
            QVERIFY2(comes([&] { return sendSynchronously(request).response.status == 200; }, 3 * patience), clip);
        }
        lengthenLaunchAd();
        QVERIFY(launch());
        QVERIFY(comes(asked("/json/app/boot") && asked("/v1/channel/getDetail")));
        QVERIFY(comes(isOn(Home) && showsHue({10, 450, 170, 150}, 240)));
        const QByteArray loaded = contents(QString("/proc/%1/maps").arg(application.processId()));
        QVERIFY(loaded.contains("libQt6Quick"));
        for (const char *heavy : {"libmpv", "libavformat", "liblocalserver", "libQt6WebEngine", "libgupnp"})
            QVERIFY2(!loaded.contains(heavy), heavy);
    }
    void signIn()
    {
        QVERIFY(goTo(Mine));
        QVERIFY(tap({120, 78}, shows({66, 316, 6, 8}, orange, 0.7)));
        QVERIFY(tap({83, 327}, shows({200, 272, 100, 30}, pageGrey) && !showsTabs()));
        QVERIFY(repeat([&] {
            touch({150, 289});
            desktop.press("ctrl+a");
            desktop.type("13800000002");
            touch({150, 343});
            desktop.press("ctrl+a");
            desktop.type("zoderi2016");
            touch({263, 394});
        }, asked("/v1/user/login")));
        QVERIFY(comes(isOn(Mine) && showsHue(avatar, 135)));
    }
    void searchLeadsToAFilmWithItsAds()
    {
        QVERIFY(goTo(Search));
        QVERIFY(write({180, 22}, "山海", asked("/v1/search/getResult", "name=%E5%B1%B1%E6%B5%B7&")));
        QVERIFY(comes(showsHue({10, 56, 100, 140}, 205) && shows({125, 170, 90, 24}, orange, 0.6)));
        QVERIFY(fallsSilent());
        QVERIFY(tap({170, 182}, asked("/v6/video/getSource", "videoId=101001")));
        QVERIFY(comes(showsHue(player, 100)));
        QVERIFY(isHeard());
        QVERIFY(comes(asked("/ping", "ad=1&event=complete")));
        QVERIFY(comes(asked("/ping", "ad=2&event=complete")));
        QVERIFY(comes(asked("/media/101/1/0000.ts") && showsHue(player, 205)));
        QVERIFY(isHeard());
    }
    void favourite()
    {
        QVERIFY(comes(showsFilmPage()));
        QVERIFY(toggle(star.center(), asked("/v1/user/addFavorite", "101001") && shows(star, orange, 0.3)));
    }
    void comment()
    {
        QVERIFY(tap({281, 231}, shows({258, 246, 45, 3}, orange, 0.3)));
        QVERIFY(write({150, 645}, "hello", asked("/v1/comment/write", "hello")));
        QVERIFY(goTo(Mine));
        QVERIFY(fallsSilent());
    }
    void purchase()
    {
        QVERIFY(tap({335, 175}, shows({30, 228, 100, 30}, gold)));
        QVERIFY(tap({187, 243}, asked("/pay/ios/index.html")));
        QVERIFY(comes(shows({284, 280, 70, 6}, gold, 0.7) && shows({20, 388, 200, 10}, white)));
        QVERIFY(tap({320, 231}, asked("/v1/iap/order")));
        QVERIFY(comes(shows({10, 515, 100, 36}, white) && shows({10, 468, 40, 30}, pageGrey)));
        QVERIFY(tap({187, 533}, asked("/v1/iap/receiptProving")));
        QVERIFY(goTo(Mine));
        QVERIFY(comes(shows({138, 71, 20, 10}, gold, 0.3)));                // the member's badge
    }
    void downloadPlaysWithoutANetwork()
    {
        service.set({{"/media/*", QJsonObject{{"rate", 0}}}});
        QVERIFY(openLink("zoderi://player?videoId=101001"));
        QVERIFY(comes(showsFilmPage()));
        QVERIFY(tap({307, 325}, asked("/v1/VOD/DownloadList")));
        QVERIFY(comes(shows({12, 254, 80, 2}, orange, 0.4)));
        QVERIFY(tap({345, 276}, asked("/media/101/1/film.mp4")));
        const QByteArray film = contents(QCoreApplication::applicationDirPath() + "/../media/101-120s/1/film.mp4");
        QVERIFY(!film.isEmpty());
        QVERIFY(comes([&] { return contents(downloadedFilm()).startsWith(film); }));   // the service adds a mark
        QVERIFY(goTo(Offline));
        QVERIFY(comes(showsHue({10, 53, 90, 50}, 205)));
        QVERIFY(fallsSilent());

        service.set({{"/*", QJsonObject{{"drop", true}}}});
        QVERIFY(chooseNetwork(5, "无网络状态"));
        QVERIFY(tap({200, 78}, showsHue({0, 0, 667, 375}, 205, 0.7)));
        QVERIFY(isHeard());
        QVERIFY(goTo(Offline));
        service.set({});
        QVERIFY(chooseNetwork(1, "WIFI状态"));
        QVERIFY(goTo(Home));
    }
    void televisionChannel()
    {
        QVERIFY(fallsSilent());
        QVERIFY(tap({305, 22}, showsHue({10, 280, 110, 55}, 0)));
        QVERIFY(tap({200, 305}, asked("/v1/live/getAncSourceById")));
        QVERIFY(comes(showsHue({0, 0, 667, 375}, 0, 0.7)));
        QVERIFY(isHeard());
    }
    void liveActivityWithBulletComments()
    {
        // It is the carousel's first page. A tap that comes late opens the second, and the first comes round again.
        const Sign isFirstPage = shows({331, 205, 3, 3}, orange, 0.5) && showsHue({0, 50, 375, 120}, 272, 0.8);
        const QString source = "/v1/live/getActivitySourceById";
        for (int attempt = 0; attempt < 8 && !asked(source, "actId=701")(); ++attempt) {
            const qsizetype before = service.log(source).size();
            QVERIFY(goTo(Home) && fallsSilent());
            QVERIFY((attempt == 0 || comes(!isFirstPage)) && comes(isFirstPage));
            desktop.tap({187, 130});
            comes([&] { return service.log(source).size() > before; }, patience / 3);
        }
        QVERIFY(comes(asked(source, "actId=701") && !showsTabs()));
        QVERIFY(comes(showsHue(player, 272)));
        QVERIFY(isHeard());
        QVERIFY(comes(asked("/provider/v1/token") && shows({60, 480, 60, 130}, white, 0.3)));       // others' bubbles
        QVERIFY(write({150, 645}, "bravo", asked("/barrage/v2/client/liveWrite", "bravo")));
    }
    void anchorRoom()
    {
        QVERIFY(goTo(Home) && fallsSilent());
        const QRect card(10, 320, 170, 24);             // at the end of the channel
        QVERIFY(repeat([&] {
            desktop.scrollDown({200, 500});
            awaitStillness({0, 230, 375, 380});
        }, showsHue(card, 170, 0.8), 1000));
        QVERIFY(tap(card.center(), !showsTabs()));
        QVERIFY(comes(asked("/live/801-0/1/index.m3u8") && showsHue(player, 170)));
        QVERIFY(isHeard());
        QVERIFY(comes(asked("/pages/room") && shows({300, 241, 8, 28}, orange)));       // the panel's button to share
    }
    void webPageAndShare()
    {
        QVERIFY(goTo(Mine) && fallsSilent());
        QVERIFY(openEntry(3, !showsTabs()));
        QVERIFY(comes(asked("/pages/activity") && showsHue({0, 46, 375, 100}, 28)));
        QVERIFY(tap({100, 413}, !shows({105, 405, 90, 16}, white)));        // the page offers itself, and says so
        const Sign targets = shows({95, 495, 6, 16}, 0x3fae5a, 0.6);
        QVERIFY(tap({349, 22}, targets));
        const Sign sheet = shows({10, 515, 100, 36}, white) && showsHue({15, 422, 72, 72}, 205);
        QVERIFY(tap({113, 505}, sheet));                // the messenger shows the page's picture
        QVERIFY(tap({187, 533}, shows({60, 4, 30, 8}, barGrey)));
    }
    void feedbackSendsTheLog()
    {
        QVERIFY(openEntry(0, !showsTabs()));
        const Sign form = shows({30, 372, 100, 30}, orange);
        QVERIFY(comes(asked("/help/feedback.html") && form));
        QVERIFY(repeat([&] {
            for (const QPoint field : {QPoint(150, 123), QPoint(150, 220)}) {
                touch(field);
                desktop.type("fine");
            }
            touch({187, 387});
        }, !form, patience / 3));
        const QString reports = service.data() + "/reports/";
        QStringList packages;
        QVERIFY(comes([&] { return !(packages = QDir(reports).entryList({"*.zip"})).isEmpty(); }));
        QVERIFY(unpacked(reports + packages.first()).contains("101001"));
    }
    void settings()
    {
        QVERIFY(openSettings());
        QVERIFY(comes(shows(reminderSwitch, orange, 0.7)));
        QVERIFY(toggle({337, 164}, shows(reminderSwitch, white, 0.7)));
    }
    void restartFindsWhatWasStored()
    {
        // The launch ad that the first start fetched. A busy machine may miss it, and starts once more.
        lengthenLaunchAd();
        const Sign launchAd = showsHue({0, 500, 375, 167}, 205, 0.7);
        bool isSeen = false;
        for (int attempt = 0; attempt < 4 && !isSeen; ++attempt) {
            QVERIFY(quit());
            QVERIFY(launch());
            QVERIFY(comes([&] { return (isSeen = launchAd()) || isOn(Home)(); }));
        }
        QVERIFY(isSeen && comes(asked("/ping", "ad=6&event=impression")));
        QVERIFY(comes(isOn(Home)));
        QVERIFY(goTo(Offline));
        QVERIFY(comes(showsHue({10, 53, 90, 50}, 205)));
        QVERIFY(goTo(Mine));
        QVERIFY(comes(showsHue(avatar, 135)));
        QVERIFY(openLink("zoderi://player?videoId=101001"));
        QVERIFY(comes(showsFilmPage() && shows(star, orange, 0.3)));
        QVERIFY(openSettings());
        QVERIFY(comes(shows(reminderSwitch, white, 0.7) && shows({45, 630, 80, 28}, orange)));
    }
    void ticketIsKeptSecret()
    {
        const QStringList tickets = QJsonDocument::fromJson(contents(service.data() + "/tickets.json")).object().keys();
        QCOMPARE(tickets.size(), 1);
        ticket = tickets.first();
        verifyTicketIsSecret();
    }
    void signOut()
    {
        QVERIFY(tap({187, 644}, !shows({45, 630, 80, 28}, orange)));        // an alert dims the page
        QVERIFY(tap({260, 367}, asked("/v1/user/logout")));
        QVERIFY(goTo(Mine));
        QVERIFY(comes(!showsHue(avatar, 135)));
        QVERIFY(quit());
    }
    void aDoubleClickStartsItOnce()
    {
        QProcess other;
        run(application);
        run(other, {"--data", home() + "/."});
        const auto running = [&] { return (application.state() != QProcess::NotRunning) + (other.state() != QProcess::NotRunning); };
        QVERIFY(comes([&] { return running() == 1; }));
        QVERIFY(comes(isOn(Home)) && running() == 1);
        other.kill();
        other.waitForFinished();
        application.kill();
        application.waitForFinished();
    }
    void ticketStaysSecret() { verifyTicketIsSecret(); }
    void noQmlWarnings()
    {
        const QRegularExpression warning(R"(\.qml:\d+|\.js:\d+|^QQml|^QML |^qml: |<Unknown File>)");
        const QStringList warnings = QString::fromUtf8(contents(output())).split('\n').filter(warning);
        QVERIFY2(warnings.isEmpty(), qPrintable(warnings.join('\n')));
    }
};

QTEST_GUILESS_MAIN(ViewersDay)
#include "t_viewersday.moc"
