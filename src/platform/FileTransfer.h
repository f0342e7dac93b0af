#pragma once
#include "platform/Http.h"
#include <QBasicTimer>
#include <QObject>
#include <optional>

// One address into one partial file, from where that file ends if the server still has the same one, else anew.
// It starts when it is made and stops when it is deleted, which a handler of its signals may do; the file stays.
// Main thread, which the transfer never waits for.
class FileTransfer : public QObject
{
    Q_OBJECT
public:
    FileTransfer(const HttpRequest &request, const QString &path);
    ~FileTransfer() override;
    static QString originPathOf(const QString &partialFile);   // where it is noted what the file is a part of
    static void removePartialFile(const QString &path); // with that note

signals:
    // The body goes into the file from `offset` on; -1: it is no part of the file. `total` is -1 when none is announced.
    void answered(const HttpResponse &response, qint64 offset, qint64 total);
    void progressed(qint64 length);                     // of the file; ten times a second at most, and at the end
    // Without an error the file is whole and on the disk. A status that brings none is an `httpStatusErrorDomain`.
    void ended(const Error &error);

private:
    struct Attempt;
    void start();
    void attemptEnded(Error error);
    void tellProgress();
    void timerEvent(QTimerEvent *) override { tellProgress(); }

    const HttpRequest m_request;
    const QString m_path;
    std::shared_ptr<Attempt> m_attempt;
    std::optional<HttpStream> m_stream;
    QBasicTimer m_pace;
    qint64 m_told = 0;
};

// Nobody has answered, or not to the end, which says nothing about the file.
inline bool isWithoutAnswer(const Error &error)
{
    switch (error.code) {
    case UrlErrorTimedOut:
    case UrlErrorCannotFindHost:
    case UrlErrorCannotConnect:
    case UrlErrorConnectionLost:
    case UrlErrorDnsLookupFailed:
    case UrlErrorNotConnected:
    case UrlErrorSecureConnectionFailed:
    case UrlErrorUntrustedCertificate: return error.domain == urlErrorDomain;
    default: return false;
    }
}
