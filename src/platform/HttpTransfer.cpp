#include "platform/HttpTransfer.h"
#include <QNetworkAccessManager>
#include <QNetworkCookieJar>
#include <QNetworkReply>
#include <QThread>

struct TransferThread : QThread
{
    TransferThread()
    {
        manager->moveToThread(this);
        start();
    }

    static TransferThread &shared()
    {
        static auto *const thread = new TransferThread;
        return *thread;
    }

    void start(const std::shared_ptr<HttpTransfer> &transfer);
    void end(HttpTransfer *transfer, QNetworkReply *reply);
    using QThread::start;

    QNetworkAccessManager *const manager = new QNetworkAccessManager;
    QHash<HttpTransfer *, QNetworkReply *> replies;
};

static Error errorOf(QNetworkReply *reply)
{
    const auto error = [&](int code) { return Error{urlErrorDomain, code, reply->errorString(), {}}; };
    switch (reply->error()) {
    case QNetworkReply::NoError: return {};
    case QNetworkReply::OperationCanceledError: return error(UrlErrorTimedOut);
    case QNetworkReply::TimeoutError: return error(UrlErrorTimedOut);
    case QNetworkReply::HostNotFoundError: return error(UrlErrorCannotFindHost);
    case QNetworkReply::ConnectionRefusedError: return error(UrlErrorCannotConnect);
    case QNetworkReply::ProtocolUnknownError: return error(UrlErrorBadUrl);
    default: return error(UrlErrorConnectionLost);
    }
}

void TransferThread::start(const std::shared_ptr<HttpTransfer> &transfer)
{
    const auto fail = [&](int code, const char *text) {
        std::exchange(transfer->ended, {})({}, {urlErrorDomain, code, text, {}});
    };
    if (transfer->cancelled)
        return fail(UrlErrorCancelled, "cancelled");
    const HttpRequest &request = transfer->request;
    if (const QString scheme = request.url.scheme();
        !request.url.isValid() || request.url.host().isEmpty() || (scheme != "http" && scheme != "https"))
        return fail(UrlErrorBadUrl, "bad URL");
    QNetworkRequest sent(request.url);
    for (const auto &[name, value] : request.headers)
        sent.setRawHeader(name, value);
    sent.setTransferTimeout(int(request.timeout * 1000));
    if (!request.body.isEmpty() && request.header("Content-Type").isEmpty())
        sent.setRawHeader("Content-Type", "application/x-www-form-urlencoded");
    QNetworkReply *const reply = manager->sendCustomRequest(sent, request.method, request.body);
    replies.insert(transfer.get(), reply);
    const auto observation = std::make_shared<HttpObservation>(request);
    const auto body = std::make_shared<QByteArray>();
    QObject::connect(reply, &QNetworkReply::readyRead, reply, [=] {
        const QByteArray data = reply->readAll();
        *body += data;
        observation->received(data.size());
    });
    if (transfer->progress)
        QObject::connect(reply, &QNetworkReply::uploadProgress, reply, transfer->progress);
    QObject::connect(reply, &QNetworkReply::finished, reply, [=, this] {
        replies.remove(transfer.get());
        reply->deleteLater();
        HttpResponse response;
        response.url = reply->url();
        response.status = reply->attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt();
        response.headers = reply->rawHeaderPairs();
        response.body = reply->isOpen() ? *body + reply->readAll() : *body;     // an aborted one is closed
        Error error;
        if (transfer->cancelled)
            error = {urlErrorDomain, UrlErrorCancelled, "cancelled", {}};
        else if (response.status < 200 || reply->error() < 200)
            error = errorOf(reply);
        observation->ended(error);
        if (!error && !transfer->anyStatus && (response.status < 200 || response.status > 299))
            error = {"HttpStatusError", UrlErrorBadServerResponse,
                     QString("Request failed: status %1").arg(response.status), {}};
        std::exchange(transfer->ended, {})(std::move(response), std::move(error));
    });
}

void HttpTransfer::start()
{
    TransferThread &thread = TransferThread::shared();
    QMetaObject::invokeMethod(thread.manager, [&thread, self = shared_from_this()] { thread.start(self); });
}

void HttpTransfer::cancel()
{
    cancelled = true;
    TransferThread &thread = TransferThread::shared();
    QMetaObject::invokeMethod(thread.manager, [&thread, self = shared_from_this()] {
        if (QNetworkReply *const reply = thread.replies.value(self.get()))
            reply->abort();
    });
}

void clearCookies()
{
    TransferThread &thread = TransferThread::shared();
    QMetaObject::invokeMethod(thread.manager, [&thread] { thread.manager->setCookieJar(new QNetworkCookieJar); });
}
