#pragma once
#include "platform/FileTransfer.h"
#include "platform/Weak.h"

class DownloadSession;

// One file on its way. Its description names it: a session has one partial file for each. Main thread.
class DownloadTask : public std::enable_shared_from_this<DownloadTask>
{
public:
    enum State { Running = 0, Suspended = 1, Canceling = 2, Completed = 3 };
    DownloadTask(DownloadSession &session, const QString &description, const Url &url);        // made by a session

    const QString taskDescription;
    const Url url;                                      // as first asked for
    State state() const { return m_state; }
    int statusCode() const { return m_statusCode; }     // 0 without a response
    qint64 countOfBytesReceived() const { return m_received; }
    qint64 countOfBytesExpectedToReceive() const { return m_expected; }    // of the whole file; -1 when unknown
    bool hasBroughtNewBytes() const { return m_received > m_foundLength; }

    void resume();
    void suspend();                                     // closes the connection
    // Both stop at once; the completion event follows with -999.
    void cancel();                                      // the partial file goes
    void cancelByProducingResumeData();

private:
    friend class DownloadSession;
    void startTransfer();
    void answered(const HttpResponse &response, qint64 offset, qint64 total);
    void ended(const Error &error);
    void stop(bool keepsBytes);
    void complete(const Error &error, const QByteArray &resumeData);
    QByteArray resumeData() const;
    void setState(State state);

    DownloadSession &m_session;
    const QString m_partialFile;
    State m_state = Suspended;
    std::unique_ptr<FileTransfer> m_transfer;
    int m_statusCode = 0;
    qint64 m_foundLength = 0, m_received = 0, m_expected = -1;
};
using DownloadTaskPtr = std::shared_ptr<DownloadTask>;

// Called on the main thread, in order, and never from within a call to a task.
class DownloadSessionDelegate : public Delegate
{
public:
    virtual void didResumeAtOffset(const DownloadTaskPtr &task, qint64 offset) = 0;    // 0: the server starts anew
    virtual void didWriteData(const DownloadTaskPtr &task, qint64 bytesWritten) = 0;   // once with 0 for an error page
    // `location` is the whole file, to be moved away now; empty when the server answered with something else.
    virtual void didFinishDownloadingToURL(const DownloadTaskPtr &task, const QString &location) = 0;
    virtual void didCompleteWithError(const DownloadTaskPtr &task, const Error &error, const QByteArray &resumeData) = 0;  // last
    virtual void didFinishEventsForBackgroundURLSession() = 0;
};

// The entry of the resume data, a property list, that names the partial file.
inline const QString resumeInfoLocalPathKey = QStringLiteral("NSURLSessionResumeInfoLocalPath");

// Downloads that go on in the background. Their partial files outlive the program. Main thread.
class DownloadSession : public QObject
{
public:
    struct Configuration
    {
        QString partialFolder;                          // on the disk where whole files go: they are only renamed then
        int maximumConnectionsPerHost = 1;
        double timeoutIntervalForRequest = 60;
        std::function<bool()> allowsCellularAccess;     // asked whenever a transfer starts
    };
    DownloadSession(Configuration configuration, DownloadSessionDelegate *delegate)
        : m_configuration(std::move(configuration)), m_delegate(delegate) {}
    ~DownloadSession() override;                        // tells nothing more

    QString partialFileOf(const QString &description) const;
    // Suspended at first, to go on from its partial file if the server still has the same one. An older task with this
    // description is cancelled and tells nothing more.
    DownloadTaskPtr downloadTaskWithRequest(const Url &url, const QString &description);
    // None when the data are no such task's, or their partial file is gone.
    DownloadTaskPtr downloadTaskWithResumeData(const QByteArray &data, const QString &description);

    void removePartialFile(const QString &description); // of a download that is paused and won't go on

private:
    friend class DownloadTask;
    void forget(const QString &description);            // its task; the partial file stays
    void startTransfers();

    const Configuration m_configuration;
    const Weak<DownloadSessionDelegate> m_delegate;
    QList<DownloadTaskPtr> m_tasks;
};
