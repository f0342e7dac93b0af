#pragma once
#include "platform/FileTransfer.h"

// A file transfer that isn't given up at the first time-out, and that says so when it is cancelled. It starts when
// it is made; a handler of its signals may delete it. Main thread.
class DownloadRequest : public QObject
{
    Q_OBJECT
public:
    static inline const QString errorDomain = QStringLiteral("DownloadRequestError");
    static constexpr int cancelledCode = 4;

    DownloadRequest(const HttpRequest &request, const QString &temporaryFile, int retriesOnTimeout);
    QUrl url() const { return m_request.url; }
    int statusCode() const { return m_statusCode; }     // of the last try; 0 without a response
    void cancel();                                      // ends at once, unless it has; the file stays

signals:                                                // as those of a transfer; each try is answered anew
    void answered(const HttpResponse &response, qint64 offset, qint64 total);
    void progressed(qint64 length);
    void ended(const Error &error);

private:
    void start();
    void transferEnded(Error error);

    const HttpRequest m_request;
    const QString m_temporaryFile;
    int m_retriesLeft, m_statusCode = 0;
    std::unique_ptr<FileTransfer> m_transfer;
};
