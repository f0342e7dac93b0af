#include "platform/FileTransfer.h"
#include "platform/RunLoop.h"
#include <QCryptographicHash>
#include <QDir>
#include <QPointer>
#include <QRegularExpression>
#include <cerrno>
#include <unistd.h>

// Two lines: what the server called the file's version, and its length. The partial file's name may leave no room for more.
QString FileTransfer::originPathOf(const QString &partialFile)
{
    const QFileInfo file(partialFile);
    return file.dir().filePath(QCryptographicHash::hash(file.fileName().toUtf8(), QCryptographicHash::Md5).toHex() + ".origin");
}

// One request. From its start to its end all but `length` is the transfer thread's.
struct FileTransfer::Attempt
{
    QFile file, origin;
    QByteArray version;
    qint64 total = -1;
    std::atomic<qint64> length{0};
    Error refusal;
    bool mustStartAnew = false;

    explicit Attempt(const QString &path) : file(path), origin(originPathOf(path))
    {
        if (!origin.open(QIODevice::ReadOnly))
            return;
        const QByteArrayList lines = origin.read(4096).split('\n');
        origin.close();
        if (lines.size() != 3)
            return;
        version = lines[0];
        total = lines[1].toLongLong();
        if (!version.isEmpty() || file.size() == total)     // a part of nobody knows which version may be an old one's
            length = file.size();
    }

    bool isWhole() const { return length > 0 && length == total; }

    bool cannotWrite(const QFile &into)
    {
        refusal = {urlErrorDomain, UrlErrorCannotWriteToFile, into.errorString(), {}};
        return false;
    }

    bool accept(const HttpResponse &response)
    {
        const bool isHotels = response.status == 200 && response.header("Content-Type").startsWith("text/html");
        if (isOutage(response.status) || isHotels) {
            refusal = {urlErrorDomain, UrlErrorConnectionLost, QStringLiteral("The server has trouble, or somebody answers in its place."), {}};
            return false;
        }
        if (response.status == 200) {
            bool isAnnounced = false;
            const qint64 announced = response.header("Content-Length").toLongLong(&isAnnounced);
            return begin(response, isAnnounced ? announced : -1);
        }
        static const QRegularExpression form(QStringLiteral("^bytes (\\d{1,18})-\\d+/(\\d{1,18})$"));
        const auto range = form.match(QString::fromLatin1(response.header("Content-Range")));
        if (response.status == 206 && range.hasMatch() && range.captured(1).toLongLong() == length) {
            const qint64 announced = range.captured(2).toLongLong();
            if (length == 0)
                return begin(response, announced);
            if (total < 0 || total == announced) {
                total = announced;
                return file.open(QIODevice::Append | QIODevice::Unbuffered) || cannotWrite(file);
            }
        }
        mustStartAnew = length > 0 && (response.status == 206 || response.status == 416);
        refusal = {httpStatusErrorDomain, UrlErrorBadServerResponse, QStringLiteral("Request failed: status %1").arg(response.status), {}};
        return false;
    }

    // The old bytes go before their origin does: a kill in between must not pair them with the new one.
    bool begin(const HttpResponse &response, qint64 announced)
    {
        length = 0;
        total = announced;
        if (!file.open(QIODevice::WriteOnly | QIODevice::Unbuffered))
            return cannotWrite(file);
        const QByteArray tag = response.header("ETag");
        version = tag.isEmpty() || tag.startsWith("W/") ? response.header("Last-Modified") : tag;
        const QByteArray lines = version + '\n' + QByteArray::number(total) + '\n';
        return (origin.open(QIODevice::WriteOnly | QIODevice::Unbuffered) && origin.write(lines) == lines.size()) || cannotWrite(origin);
    }

    bool append(QByteArrayView bytes)
    {
        while (!bytes.isEmpty()) {                      // it may take a part, and say only then why not the rest
            const qint64 written = file.write(bytes.data(), bytes.size());
            if (written <= 0)
                return cannotWrite(file);
            length += written;
            bytes = bytes.sliced(written);
        }
        return true;
    }
};

FileTransfer::FileTransfer(const HttpRequest &request, const QString &path) : m_request(request), m_path(path) { start(); }

FileTransfer::~FileTransfer() { m_stream.reset(); }

void FileTransfer::removePartialFile(const QString &path)
{
    if (path.isEmpty())
        return;
    QFile::remove(path);
    QFile::remove(originPathOf(path));
}

void FileTransfer::start()
{
    m_attempt = std::make_shared<Attempt>(m_path);
    Attempt *const attempt = m_attempt.get();
    m_told = -1;
    if (attempt->isWhole()) {                           // an earlier run ended before its file was taken
        attempt->file.open(QIODevice::Append | QIODevice::Unbuffered);
        return onNextTurn(this, [this] { attemptEnded({}); });
    }
    HttpRequest request = m_request;
    if (attempt->length > 0) {
        request.setHeader("Range", "bytes=" + QByteArray::number(attempt->length) + '-');
        if (!attempt->version.isEmpty())
            request.setHeader("If-Range", attempt->version);
    }
    const auto head = [this, attempt](const HttpResponse &response) {
        const bool isTaken = attempt->accept(response);
        if (!attempt->mustStartAnew)
            QMetaObject::invokeMethod(this, [this, response, offset = isTaken ? attempt->length.load() : -1, total = isTaken ? attempt->total : -1] {
                m_told = offset;
                if (offset >= 0)
                    m_pace.start(100, Qt::PreciseTimer, this);
                emit answered(response, offset, total);
            }, Qt::QueuedConnection);
        return isTaken;
    };
    const auto end = [this](const Error &error) {
        QMetaObject::invokeMethod(this, [this, error] { attemptEnded(error); }, Qt::QueuedConnection);
    };
    m_stream.emplace(request, HttpStream::Sink{head, [attempt](QByteArrayView bytes) { return attempt->append(bytes); }, end});
}

void FileTransfer::tellProgress()
{
    if (const qint64 length = m_attempt->length; m_told >= 0 && length > m_told)
        emit progressed(m_told = length);
}

void FileTransfer::attemptEnded(Error error)
{
    m_stream.reset();
    m_pace.stop();
    if (m_attempt->mustStartAnew && (m_attempt->file.remove() || m_attempt->cannotWrite(m_attempt->file)))
        return start();
    const QPointer<FileTransfer> self = this;
    tellProgress();
    if (!self)
        return;
    if (m_attempt->refusal)
        error = m_attempt->refusal;
    else if (!error && m_attempt->total >= 0 && m_attempt->length != m_attempt->total)
        error = {urlErrorDomain, UrlErrorConnectionLost, QStringLiteral("The file hasn't the announced length."), {}};
    if (error) {
        emit ended(error);
        return;
    }
    onGlobalQueue([self, attempt = m_attempt] {         // a large file takes seconds to reach the disk
        if (fsync(attempt->file.handle()) != 0)
            attempt->refusal = {urlErrorDomain, UrlErrorCannotWriteToFile, qt_error_string(), {}};
        else if (QFileInfo(attempt->file.fileName()).size() != attempt->length)     // another disk was mounted over it
            attempt->refusal = {urlErrorDomain, UrlErrorCannotWriteToFile, qt_error_string(ENOENT), {}};
        onMainThread([self, error = attempt->refusal] {
            if (self)
                emit self->ended(error);
        });
    });
}
