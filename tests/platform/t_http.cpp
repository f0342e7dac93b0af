#include "Server.h"
#include "platform/Http.h"
#include <QTest>

using namespace std::chrono_literals;

static std::shared_ptr<HttpOperation> get(const QUrl &url, double timeout = 10)
{
    HttpRequest request;
    request.url = url;
    request.timeout = timeout;
    return std::make_shared<HttpOperation>(request);
}

class t_http : public QObject
{
    Q_OBJECT
private slots:
    void answersOnTheMainThread()
    {
        Server server([](QTcpSocket *socket, const Server::Request &request) {
            socket->write(request.target == "/good" ? reply("yes") : reply("gone", "404 Not Found"));
        });
        HttpQueue queue;
        int calls = 0;
        const auto good = get(server.url("/good"));
        good->success = [&](const auto &operation, const QByteArray &body) {
            ++calls;
            QCOMPARE(QThread::currentThread(), thread());
            QCOMPARE(operation, good);
            QCOMPARE(body, QByteArray("yes"));
        };
        good->failure = [&](const auto &, const Error &) { QFAIL("failed"); };
        const auto bad = get(server.url("/bad"));
        bad->success = [&](const auto &, const QByteArray &) { QFAIL("succeeded"); };
        bad->failure = [&](const auto &operation, const Error &error) {
            ++calls;
            QCOMPARE(error.domain, "HttpStatusError");
            QCOMPARE(error.code, UrlErrorBadServerResponse);
            QCOMPARE(operation->response().status, 404);
            QCOMPARE(operation->response().body, QByteArray("gone"));
        };
        queue.add(good);
        queue.addAndWait(bad);
        QCOMPARE(bad->response().status, 404);
        QTRY_COMPARE(calls, 2);
        QCOMPARE(queue.count(), 0);
    }
};

QTEST_GUILESS_MAIN(t_http)
#include "t_http.moc"
