#include "OrvoPlayer/ADPlayer/ADCacheManager.h"
#include "OrvoPlayer/ADPlayer/ADCacheServer.h"
#include "OrvoPlayer/ADPlayer/ADDownloadManager.h"
#include "OrvoPlayer/OrvoPlayer.h"
#include "Server.h"
#include "TestService.h"
#include "platform/Clock.h"
#include "platform/Folders.h"
#include "platform/Http.h"
#include <QDir>
#include <QtTest>

// Blocks until the answer is complete, so a test that must act halfway through a film uses a
// QTcpSocket of its own instead. Without a range no Range header is sent.
static HttpResponse get(const QUrl &url, const QByteArray &range = {})
{
    HttpRequest request;
    request.url = url;
    if (!range.isEmpty())
        request.setHeader("Range", range);
    return sendSynchronously(request).response;
}

static QStringList files() { return QDir(Folders::library() + "/ADDocuments/ADFile").entryList(QDir::Files); }

class ADCacheTest : public QObject
{
    Q_OBJECT
private:
    const std::unique_ptr<TestHome> home = std::make_unique<TestHome>();
    // 1000000 bytes, in which the digit at any position is that position modulo 10, so a wrong
    // offset shows in the content.
    const QByteArray film = QByteArray("0123456789").repeated(100 * 1000);
private slots:
    void init() { OrvoPlayer::shareInstance().clearAllCache(); }

    // The rest of the film comes only when its beginning has been read from the cache.
    void servesAFilmWhileItArrivesAndKeepsIt()
    {
        // Set by the source's handler and read by the test, hence atomic. It also tells the test
        // that the source has been asked.
        std::atomic<QTcpSocket *> waiting{nullptr};
        Server source([&](QTcpSocket *socket, const Server::Request &) {
            socket->write("HTTP/1.1 200 OK\r\nContent-Length: " + QByteArray::number(film.size()) + "\r\n\r\n" + film.first(400000));
            waiting = socket;
        });
        ADCacheManager &cache = ADCacheManager::shareInstance();
        auto server = cache.server();
        const QUrl ad = source.url("/one/film.mp4"), other = source.url("/two/film.mp4");
        const QList<Url> local = cache.loadADCache({ad, other});
        QVERIFY(local[0].host() == "127.0.0.1" && local[0].path().startsWith("/Cache/") && local[0] != local[1]);

        QTcpSocket reader;
        reader.connectToHost("127.0.0.1", quint16(local[0].port()));
        reader.write("GET " + local[0].path().toUtf8() + " HTTP/1.1\r\nHost: a\r\n\r\n");
        QByteArray got;
        // Stops below the 400000 bytes sent so far, as waiting for more would hang until the
        // time-out. Getting this far proves that the cache passes on a film it doesn't have
        // completely yet.
        while (got.size() < 300000 && reader.waitForReadyRead(5000))
            got += reader.readAll();
        QVERIFY(got.size() >= 300000 && waiting);
        // A socket may be used only in the thread it lives in, so the write is handed over to that
        // thread.
        QMetaObject::invokeMethod(waiting.load(), [&] { waiting.load()->write(film.sliced(400000)); });
        // No length is looked at here: the loop relies on the server closing the connection after
        // the last byte.
        while (reader.state() == QAbstractSocket::ConnectedState && reader.waitForReadyRead(5000))
            got += reader.readAll();
        QCOMPARE(got.sliced(got.indexOf("\r\n\r\n") + 4), film);

        // Position 10 holds a 0 again, so bytes 10 to 14 are "01234", with both ends included.
        // "-3" means the last three bytes, and a range from 1000000 starts just behind the last
        // byte, 999999, which gives 416.
        const HttpResponse part = get(local[0], "bytes=10-14");
        QVERIFY(part.status == 206 && part.body == "01234" && part.header("Content-Range") == "bytes 10-14/1000000");
        QCOMPARE(get(local[0], "bytes=-3").body, "789");
        QCOMPARE(get(local[0], "bytes=1000000-").status, 416);
        // Four reads of the first film cost one request, and asking loadADCache() for the second
        // film didn't fetch it.
        QCOMPARE(source.requests, 1);

        // A finished film is now given as a file, while the one that nobody has read still gets an
        // address on the server.
        const QList<Url> kept = cache.loadADCache({ad, other});
        QVERIFY(kept[0].isLocalFile() && !kept[1].isLocalFile());
        QFile file(kept[0].toLocalFile());
        QVERIFY(file.open(QIODevice::ReadOnly) && file.readAll() == film);
        server.reset();                                 // nobody plays any more
        QCOMPARE(get(local[0]).status, 404);

        // The address of the broken file is taken out of the text between "url:" and "_error:".
        // The folder is polled, so the file needn't be gone when the call returns.
        ADDownloadManager::shareInstance().removeErrorLocalFile("url:" + kept[0].toString() + "_error:x");
        QTRY_COMPARE(files(), QStringList());
    }

    void fetchesAgainWhatWasClearedOnItsWay()
    {
        std::atomic<QTcpSocket *> waiting{nullptr};
        Server source([&](QTcpSocket *socket, const Server::Request &) {
            // The first request gets 4 of its 8 bytes and then waits; later ones get the whole
            // text at once.
            if (waiting)
                return void(socket->write(reply("the film")));
            socket->write("HTTP/1.1 200 OK\r\nContent-Length: 8\r\n\r\nthe ");
            waiting = socket;
        });
        ADCacheManager &cache = ADCacheManager::shareInstance();
        const auto server = cache.server();
        const QUrl ad = source.url("/film.mp4"), local = cache.loadADCache({ad}).first();
        QTcpSocket reader;
        reader.connectToHost("127.0.0.1", quint16(local.port()));
        reader.write("GET " + local.path().toUtf8() + " HTTP/1.1\r\nHost: a\r\n\r\n");
        QVERIFY(reader.waitForReadyRead(5000));
        // Clears while the first download is open, and the rest of that download arrives
        // afterwards. What comes of it must not stand in the way of a new fetch.
        OrvoPlayer::shareInstance().clearAllCache();
        QMetaObject::invokeMethod(waiting.load(), [&] { waiting.load()->write("film"); });
        while (reader.state() == QAbstractSocket::ConnectedState && reader.waitForReadyRead(5000))
            reader.readAll();
        // Asks loadADCache() anew in each try, since the address from before the clearing may no
        // longer be the right one.
        QVERIFY(QTest::qWaitFor([&] { return get(cache.loadADCache({ad}).first()).body == "the film"; }));
    }

    void servesNothingElse()
    {
        Server source([&](QTcpSocket *socket, const Server::Request &request) {
            socket->write(request.target.startsWith("/missing") ? reply("sorry", "404 Not Found") : reply("short", "200 OK"));
        });
        ADCacheManager &cache = ADCacheManager::shareInstance();
        auto server = cache.server();
        const QUrl missing = cache.loadADCache({source.url("/missing.mp4")}).first();
        // An error of the source becomes a 502 of the cache's own, and its body "sorry" must not
        // end up as a file, which the last check of this test confirms.
        QCOMPARE(get(missing).status, 502);
        // `missing` lends its host and port, so that these paths reach the same server.
        for (const char *path : {"/", "/Cache/", "/Cache/../ADCache.db", "/Cache/%2e%2e/ADCache.db", "/etc/passwd"})
            QCOMPARE(get(missing.resolved(QUrl::fromEncoded(path))).status, 404);
        server.reset();
        QCOMPARE(files(), QStringList());
    }

    void forgetsWhatNobodyPlays()
    {
        ADDownloadManager &ads = ADDownloadManager::shareInstance();
        QFile film(ads.partialFilePath("film.mp4"));
        // Opening the file for writing creates it, empty, under its partial name; finishFile()
        // then makes it one of the kept films.
        QVERIFY(film.open(QIODevice::WriteOnly) && ads.finishFile("film.mp4"));
        const double now = Clock::now();
        // Moves the clock just for the sweep and puts it back before looking at the folder. The
        // order of the two checks matters: a film is kept after 29 days and gone after 31, and a
        // removed one couldn't be tested again.
        const auto isKeptAfter = [&](int days) {
            Clock::set([=] { return now + days * 86400.; });
            OrvoPlayer::shareInstance().removeUnusedFiles();
            Clock::set({});
            return !files().isEmpty();
        };
        QVERIFY(isKeptAfter(29));
        QVERIFY(!isKeptAfter(31));
    }

    void forgetsWhatWasNotFinished()
    {
        Server source([&](QTcpSocket *socket, const Server::Request &) {
            // Promises 1000 bytes, sends 4 and hangs up.
            socket->write("HTTP/1.1 200 OK\r\nContent-Length: 1000\r\n\r\nhalf");
            socket->disconnectFromHost();
        });
        ADCacheManager &cache = ADCacheManager::shareInstance();
        {
            // The block lets go of the server before the folder is checked.
            const auto server = cache.server();
            QVERIFY(get(cache.loadADCache({source.url("/half.mp4")}).first()).body.size() <= 4);
        }
        QCOMPARE(files(), QStringList());
        // Put there behind the download manager's back, without finishFile(), so the sweep removes
        // it at once, however new it is.
        QFile stray(Folders::library() + "/ADDocuments/ADFile/stray.mp4");
        QVERIFY(stray.open(QIODevice::WriteOnly));
        OrvoPlayer::shareInstance().removeUnusedFiles();
        QCOMPARE(files(), QStringList());
    }
};

QTEST_GUILESS_MAIN(ADCacheTest)
#include "t_adcache.moc"
