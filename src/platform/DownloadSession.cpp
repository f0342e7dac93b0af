#include "platform/DownloadSession.h"
#include "platform/Bundle.h"
#include "platform/Folders.h"
#include "platform/RunLoop.h"
#include "platform/Surroundings.h"
#include "platform/Url.h"
#include <QCryptographicHash>
#include <QDeadlineTimer>
#include <QDir>
#include <cerrno>
#include <unistd.h>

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
    if (state == Running || state == Suspended)
        m_session.store(*this);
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

// Of a partial file its beginning will do: what isn't on the other disk in time is loaded again.
static void copyBeginning(const QString &from, const QString &to, const QDeadlineTimer &end)
{
    QFile source(from), copy(to);
    if (!source.open(QIODevice::ReadOnly) || !copy.open(QIODevice::NewOnly | QIODevice::Unbuffered))     // there may be a newer one
        return;
    QByteArray block;
    do
        block = source.read(1 << 20);
    while (copy.write(block) == block.size() && fsync(copy.handle()) == 0 && !source.atEnd() && !end.hasExpired());
}

DownloadSession::DownloadSession(Configuration configuration, DownloadSessionDelegate *delegate)
    : m_configuration(std::move(configuration)), m_delegate(delegate),
      m_folder(Folders::library() + QStringLiteral("/Sessions/") + m_configuration.identifier)
{
    // Earlier versions kept the partial files here, too. Those for another disk wait until it is there.
    const QDeadlineTimer end(1000);
    for (const QString &name : QDir(m_folder).entryList({QStringLiteral("*.partial"), QStringLiteral("*.origin")}, QDir::Files)) {
        QDir().mkpath(m_configuration.partialFolder);
        const QString before = m_folder + u'/' + name, now = m_configuration.partialFolder + u'/' + name;
        if (std::rename(QFile::encodeName(before), QFile::encodeName(now)) == 0 || errno != EXDEV)
            continue;
        copyBeginning(before, now, end);
        QFile::remove(before);
    }
    for (const QFileInfo &file : QDir(m_folder).entryInfoList({QStringLiteral("*.task")}, QDir::Files)) {
        const QVariantMap stored = Bundle::readPropertyList(file.filePath());
        const QString description = stored.value(QStringLiteral("description")).toString();
        if (file.filePath() != taskFileOf(description))
            continue;
        m_tasks << std::make_shared<DownloadTask>(*this, description, urlFromText(stored.value(resumeInfoUrlKey).toString()));
        if (stored.value(QStringLiteral("isRunning")).toBool())
            m_tasks.last()->m_state = DownloadTask::Running;
    }
    onNextTurn(this, [this] { startTransfers(); });
}

DownloadSession::~DownloadSession()
{
    for (const DownloadTaskPtr &task : std::as_const(m_tasks)) {
        task->m_transfer.reset();
        task->m_state = DownloadTask::Completed;
    }
}

QString DownloadSession::pathOf(const QString &folder, const QString &description, const char *suffix)
{
    return folder + u'/' + QCryptographicHash::hash(description.toUtf8(), QCryptographicHash::Sha1).toHex() + suffix;
}

DownloadTaskPtr DownloadSession::makeTask(const Url &url, const QString &description)
{
    for (const QString &folder : {m_folder, m_configuration.partialFolder}) {
        QDir().mkpath(folder);
        Folders::excludeFromBackup(folder);
    }
    m_tasks << std::make_shared<DownloadTask>(*this, description, url);
    return m_tasks.last();
}

DownloadTaskPtr DownloadSession::downloadTaskWithRequest(const Url &url, const QString &description)
{
    forget(description);
    return makeTask(url, description);
}

DownloadTaskPtr DownloadSession::downloadTaskWithResumeData(const QByteArray &data, const QString &description)
{
    const QVariantMap resume = Bundle::propertyListFromData(data).toMap();
    const QString partialFile = partialFileOf(description);
    if (resume.value(resumeInfoLocalPathKey) != partialFile || !QFileInfo::exists(partialFile))
        return {};
    forget(description);
    return makeTask(urlFromText(resume.value(resumeInfoUrlKey).toString()), description);
}

void DownloadSession::removePartialFile(const QString &description) { FileTransfer::removePartialFile(partialFileOf(description)); }

void DownloadSession::store(const DownloadTask &task) const
{
    Bundle::writePropertyList(taskFileOf(task.taskDescription), {{QStringLiteral("description"), task.taskDescription},
                                                                 {resumeInfoUrlKey, QString::fromLatin1(addressToSend(task.url))},
                                                                 {QStringLiteral("isRunning"), task.m_state == DownloadTask::Running}});
}

void DownloadSession::forget(const QString &description)
{
    m_tasks.removeIf([&](const DownloadTaskPtr &task) {
        if (task->taskDescription == description)
            task->setState(DownloadTask::Completed);
        return task->taskDescription == description;
    });
    QFile::remove(taskFileOf(description));
}

void DownloadSession::startTransfers()
{
    for (const DownloadTaskPtr &task : downloadTasks()) {
        const auto connections = std::ranges::count_if(m_tasks, [&](const DownloadTaskPtr &other) {
            return other->m_transfer && other->url.host() == task->url.host();
        });
        if (task->m_state == DownloadTask::Running && !task->m_transfer && connections < m_configuration.maximumConnectionsPerHost)
            task->startTransfer();
    }
}
