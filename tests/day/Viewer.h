#pragma once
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

using Sign = std::function<bool()>;
constexpr int patience = 90000;

// Places are points of the 375 x 667 window.
enum Tab { Home, Search, Ace, Offline, Mine };
constexpr QRgb orange = 0xf06000, gold = 0xc38a38, white = 0xffffff, pageGrey = 0xf4f5f9, barGrey = 0x303133;
constexpr QRect player(0, 0, 375, 210), avatar(40, 58, 20, 8), star(255, 317, 16, 16), reminderSwitch(318, 158, 10, 12);

inline bool isNear(QRgb a, QRgb b)
{
    return std::max({abs(qRed(a) - qRed(b)), abs(qGreen(a) - qGreen(b)), abs(qBlue(a) - qBlue(b))}) <= 5;
}

inline Sign operator&&(Sign a, Sign b) { return [=] { return a() && b(); }; }
inline Sign operator||(Sign a, Sign b) { return [=] { return a() || b(); }; }
inline Sign operator!(Sign sign) { return [=] { return !sign(); }; }

inline bool comes(const Sign &sign, int milliseconds = patience)
{
    for (const QDeadlineTimer end(milliseconds); !sign(); QTest::qWait(50))
        if (end.hasExpired())
            return false;
    return true;
}

// Does something harmless until its effect is seen, ever more rarely: a page that is still moving takes no taps.
inline bool repeat(const std::function<void()> &action, const Sign &effect, int pause = 8000)
{
    const QDeadlineTimer end(patience);
    for (; !end.hasExpired(); pause += 4000) {
        action();
        if (comes(effect, pause))
            return true;
    }
    return false;
}

inline QByteArray contents(const QString &path)
{
    QFile file(path);
    return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
}

// What a file says: its bytes, or what is packed in it with zip or gzip.
inline QByteArray unpacked(const QString &path)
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

// The built application, used from outside for one day. Each stage builds on those before it, so the first that fails
// ends the day, and leaves a picture of the screen and the application's output beside this program.
class Viewer : public QObject
{
protected:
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
    // Films are made when first asked for, which takes longer than a player waits.
    bool makeFilms()
    {
        return std::ranges::all_of(QStringList{"ad1/1", "ad2/1", "101/1", "701-0/1", "801-0/1", "601-0/2"}, [this](const QString &clip) {
            HttpRequest request;
            request.url = service.url().resolved(QUrl(QString("/media/%1/index.m3u8").arg(clip)));
            return comes([&] { return sendSynchronously(request).response.status == 200; }, 3 * patience);
        });
    }
    bool signsIn()
    {
        return goTo(Mine)
            && tap({120, 78}, shows({66, 316, 6, 8}, orange, 0.7))
            && tap({83, 327}, shows({200, 272, 100, 30}, pageGrey) && !showsTabs())
            && repeat([&] {
                   touch({150, 289});
                   desktop.press("ctrl+a");
                   desktop.type("13800000002");
                   touch({150, 343});
                   desktop.press("ctrl+a");
                   desktop.type("zoderi2016");
                   touch({263, 394});
               }, asked("/v1/user/login"))
            && comes(isOn(Mine) && showsHue(avatar, 135));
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
    QByteArray sampleFilm() const { return contents(QCoreApplication::applicationDirPath() + "/../media/101-120s/1/film.mp4"); }
    QString downloadedFilm() const { return home() + "/Documents/DownLoad/Movie/山海行.MP4"; }
    // The launch screen stays ten seconds at most.
    void lengthenLaunchAd() { service.set({{"/json/app/boot", QJsonObject{{"values", QJsonObject{{"data.duration", 10}}}}}}); }

    void readTicket()
    {
        const QStringList tickets = QJsonDocument::fromJson(contents(service.data() + "/tickets.json")).object().keys();
        QCOMPARE(tickets.size(), 1);
        ticket = tickets.first();
    }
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
    void verifyNoQmlWarnings()
    {
        const QRegularExpression warning(R"(\.qml:\d+|\.js:\d+|^QQml|^QML |^qml: |<Unknown File>)");
        const QStringList warnings = QString::fromUtf8(contents(output())).split('\n').filter(warning);
        QVERIFY2(warnings.isEmpty(), qPrintable(warnings.join('\n')));
    }

    void beginStage()
    {
        if (hasFailed)
            QSKIP("an earlier stage failed");
        earlierRequests += service.log();
        service.clearLog();
    }
    void endStage()
    {
        if (!QTest::currentTestFailed())
            return;
        hasFailed = true;
        const QString kept = QCoreApplication::applicationFilePath() + '-' + QTest::currentTestFunction();
        desktop.picture().save(kept + ".png");
        QFile::remove(kept + ".log");
        QFile::copy(output(), kept + ".log");
        qWarning("see %s.png and .log", qPrintable(kept));
    }
    void endDay()
    {
        application.kill();
        application.waitForFinished();
    }
};
