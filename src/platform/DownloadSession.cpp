#include "platform/DownloadSession.h"
#include "platform/Bundle.h"
#include "platform/Folders.h"
#include "platform/RunLoop.h"
#include "platform/Surroundings.h"
#include "platform/Url.h"
#include <QCryptographicHash>
#include <QDir>

static const QString resumeInfoUrlKey = QStringLiteral("NSURLSessionDownloadURL");

DownloadTask::DownloadTask(DownloadSession &session, const QString &description, const Url &url)
    : taskDescription(description), url(url), m_session(session), m_partialFile(session.partialFileOf(description)),
      m_foundLength(QFileInfo(m_partialFile).size()), m_received(m_foundLength)
{
}

void DownloadTask::setState(State state)
{
    m_state = state;
    m_transfer.reset();
    onNextTurn(&m_session, [&session = m_session] { session.startTransfers(); });
}

void DownloadTask::resume()
{
    if (m_state == Suspended)
        setState(Running);
}

void DownloadTask::suspend()
{
    if (m_state == Running)
        setState(Suspended);
}

void DownloadTask::cancel() { stop(false); }

void DownloadTask::cancelByProducingResumeData() { stop(true); }

void DownloadTask::stop(bool keepsBytes)
{
    if (m_state != Running && m_state != Suspended)
        return;
    setState(Canceling);
    if (!keepsBytes)
        FileTransfer::removePartialFile(m_partialFile);
    onNextTurn(&m_session, [self = shared_from_this()] {
        if (self->m_state == Canceling)
            self->complete({urlErrorDomain, UrlErrorCancelled, QStringLiteral("cancelled"), {}}, self->resumeData());
    });
}

QByteArray DownloadTask::resumeData() const
{
    const qint64 length = QFileInfo(m_partialFile).size();
    if (length == 0)
        return {};
    return Bundle::propertyListData(QVariantMap{{resumeInfoLocalPathKey, m_partialFile},
                                                {resumeInfoUrlKey, QString::fromLatin1(addressToSend(url))},
                                                {QStringLiteral("NSURLSessionResumeBytesReceived"), length}});
}

void DownloadTask::startTransfer()
{
    const DownloadSession::Configuration &configuration = m_session.m_configuration;
    if (Surroundings::phone().network() == Surroundings::Cellular && !(configuration.allowsCellularAccess && configuration.allowsCellularAccess()))
        return ended({urlErrorDomain, UrlErrorNotConnected, QStringLiteral("Cellular data may not be used."), {}});
    HttpRequest request;
    request.url = url;
    request.timeout = configuration.timeoutIntervalForRequest;
    m_statusCode = 0;
    m_transfer = std::make_unique<FileTransfer>(request, m_partialFile);
    QObject::connect(m_transfer.get(), &FileTransfer::answered, &m_session, std::bind_front(&DownloadTask::answered, this));
    QObject::connect(m_transfer.get(), &FileTransfer::ended, &m_session, std::bind_front(&DownloadTask::ended, this));
    QObject::connect(m_transfer.get(), &FileTransfer::progressed, &m_session, [this](qint64 length) {
        const qint64 written = length - std::exchange(m_received, length);
        if (m_session.m_delegate)
            m_session.m_delegate->didWriteData(shared_from_this(), written);
    });
}

void DownloadTask::answered(const HttpResponse &response, qint64 offset, qint64 total)
{
    m_statusCode = response.status;
    m_expected = total;
    if (offset < 0)
        return;
    if (std::exchange(m_received, offset) > 0 && m_session.m_delegate)
        m_session.m_delegate->didResumeAtOffset(shared_from_this(), offset);
}

void DownloadTask::ended(const Error &given)
{
    const DownloadTaskPtr self = shared_from_this();
    const Error error = given;                          // the transfer that holds it goes now
    const Weak<DownloadSessionDelegate> &delegate = m_session.m_delegate;
    if (error && error.domain != httpStatusErrorDomain) {
        setState(Completed);
        return complete(error, resumeData());
    }
    if (error && delegate)
        delegate->didWriteData(self, 0);
    if (m_state != Running)
        return;
    setState(Completed);
    if (delegate)
        delegate->didFinishDownloadingToURL(self, error ? QString() : m_partialFile);
    complete({}, resumeData());                         // none, unless the delegate had no room for the file
}

void DownloadTask::complete(const Error &error, const QByteArray &resumeData)
{
    const DownloadTaskPtr self = shared_from_this();
    m_state = Completed;
    if (resumeData.isEmpty() && m_session.m_tasks.contains(self))
        FileTransfer::removePartialFile(m_partialFile);
    if (m_session.m_delegate)
        m_session.m_delegate->didCompleteWithError(self, error, resumeData);
    if (m_session.m_tasks.contains(self))
        m_session.forget(taskDescription);
    if (m_session.m_tasks.isEmpty() && Surroundings::phone().state() == Surroundings::Background && m_session.m_delegate)
        m_session.m_delegate->didFinishEventsForBackgroundURLSession();
}

DownloadSession::~DownloadSession()
{
    for (const DownloadTaskPtr &task : std::as_const(m_tasks)) {
        task->m_transfer.reset();
        task->m_state = DownloadTask::Completed;
    }
}

QString DownloadSession::partialFileOf(const QString &description) const
{
    return m_configuration.partialFolder + u'/' + QCryptographicHash::hash(description.toUtf8(), QCryptographicHash::Sha1).toHex() + ".partial";
}

DownloadTaskPtr DownloadSession::downloadTaskWithRequest(const Url &url, const QString &description)
{
    forget(description);
    QDir().mkpath(m_configuration.partialFolder);
    Folders::excludeFromBackup(m_configuration.partialFolder);
    m_tasks << std::make_shared<DownloadTask>(*this, description, url);
    return m_tasks.last();
}

DownloadTaskPtr DownloadSession::downloadTaskWithResumeData(const QByteArray &data, const QString &description)
{
    const QVariantMap resume = Bundle::propertyListFromData(data).toMap();
    const QString partialFile = partialFileOf(description);
    if (resume.value(resumeInfoLocalPathKey) != partialFile || !QFileInfo::exists(partialFile))
        return {};
    return downloadTaskWithRequest(urlFromText(resume.value(resumeInfoUrlKey).toString()), description);
}

void DownloadSession::removePartialFile(const QString &description) { FileTransfer::removePartialFile(partialFileOf(description)); }

void DownloadSession::forget(const QString &description)
{
    m_tasks.removeIf([&](const DownloadTaskPtr &task) {
        if (task->taskDescription == description)
            task->setState(DownloadTask::Completed);
        return task->taskDescription == description;
    });
}

void DownloadSession::startTransfers()
{
    for (const DownloadTaskPtr &task : QList(m_tasks)) {
        const auto connections = std::ranges::count_if(m_tasks, [&](const DownloadTaskPtr &other) {
            return other->m_transfer && other->url.host() == task->url.host();
        });
        if (task->m_state == DownloadTask::Running && !task->m_transfer && connections < m_configuration.maximumConnectionsPerHost)
            task->startTransfer();
    }
}
