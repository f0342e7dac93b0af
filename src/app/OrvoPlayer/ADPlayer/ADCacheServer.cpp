/*
 * Lets a film be played from a local server while it is still being downloaded. A request finds
 * its film by name, and the first one starts the download. Arriving bytes go to a partial file and
 * raise a count; readers wait for that count to pass their position and then read from the file.
 * Each film has a lock for its state, and a separate one guards the table of names. Destroying the
 * server stops the downloads and removes partial files.
 */
#include "OrvoPlayer/ADPlayer/ADCacheServer.h"
#include "OrvoPlayer/ADPlayer/ADDownloadManager.h"
#include "platform/Http.h"
#include "platform/Log.h"
#include <QFile>
#include <condition_variable>
#include <unistd.h>

constexpr qint64 mostBytes = 200 * 1024 * 1024;         // of one film

// A film on its way here. Whoever plays it reads the open file, whatever becomes of its name.
class ADCacheFilm : public std::enable_shared_from_this<ADCacheFilm>
{
public:
    ADCacheFilm(const QString &name, const Url &url) : m_name(name), m_url(url) {}
    bool isOver() const
    {
        const std::lock_guard guard(m_lock);
        return m_isOver;
    }
    void leave()
    {
        {
            // Being declared before the guard, it is destroyed after the unlock. The stream's
            // callbacks take the same lock, so waiting for them while holding it would deadlock.
            std::shared_ptr<HttpStream> stream;         // waits for its last call, outside the lock
            const std::lock_guard guard(m_lock);
            m_isLeft = true;
            stream.swap(m_stream);
        }
        if (m_file.isOpen() && !m_isWhole)
            QFile::remove(ADDownloadManager::shareInstance().partialFilePath(m_name));
    }

    LocalServer::Answer answer()
    {
        // Requests for the same film share one download, and later ones wait here until start()
        // has returned.
        std::call_once(m_started, [this] { start(); });
        std::unique_lock guard(m_lock);
        // The first bytes prove that the film was accepted and its length looked up. The end must
        // wake this wait too, or a failed download would block it forever.
        m_changed.wait(guard, [this] { return m_received > 0 || m_isOver; });
        if (m_received == 0)
            return {502};
        // The captured pointer keeps the film and its open file alive while a player reads, even
        // after the server has dropped it.
        return {200, "video/mp4", m_total, true, [self = shared_from_this()](qint64 from) { return self->read(from); }};
    }

private:
    void start()
    {
        m_file.setFileName(ADDownloadManager::shareInstance().partialFilePath(m_name));
        // Unbuffered writing is needed because read() goes to the file handle directly and
        // wouldn't see bytes held in QFile's buffer.
        if (!m_file.open(QIODevice::ReadWrite | QIODevice::Truncate | QIODevice::Unbuffered))
            return end(m_file.errorString());
        HttpRequest request;
        request.url = m_url;
        const auto stream = std::make_shared<HttpStream>(request, HttpStream::Sink{
            [this](const HttpResponse &response) { return accept(response); },
            [this](QByteArrayView bytes) { return keep(bytes); },
            [this](const Error &error) { end(m_refusal.isEmpty() ? error.description : m_refusal); }});
        const std::lock_guard guard(m_lock);
        // leave() may have run while the stream was being made. The stream is then not kept, and
        // the local reference drops it after the guard has let go.
        if (!m_isLeft)
            m_stream = stream;
    }
    bool accept(const HttpResponse &response)
    {
        const std::lock_guard guard(m_lock);
        bool hasLength = false;
        const qint64 length = response.header("Content-Length").toLongLong(&hasLength);
        // Without a usable length the total stays -1 until end() can set it.
        m_total = hasLength ? length : -1;
        // The refusal is noted because end() prefers it to the stream's own error text.
        if (response.status != 200)                     // a message, not a film
            m_refusal = QStringLiteral("status %1").arg(response.status);
        return m_refusal.isEmpty();
    }
    bool keep(QByteArrayView bytes)
    {
        const std::lock_guard guard(m_lock);
        // The limit is tested before writing: 209,715,200 bytes in all still pass, and a piece
        // that goes beyond is neither written nor counted.
        if (m_received + bytes.size() > mostBytes)
            m_refusal = QStringLiteral("too long");
        else if (m_file.write(bytes.data(), bytes.size()) != bytes.size())
            m_refusal = m_file.errorString();
        else
            m_received += bytes.size();
        // The count was raised only after a complete write, so woken readers find the bytes in the
        // file.
        m_changed.notify_all();
        return m_refusal.isEmpty();
    }
    void end(const QString &trouble)
    {
        // Its file may be gone: the viewer has cleared the cache meanwhile.
        const bool isWhole = trouble.isEmpty() && m_received > 0 && ADDownloadManager::shareInstance().finishFile(m_name);
        if (!isWhole)
            LogWarn("ADPlayer|", QStringLiteral("%1 can't be kept: %2").arg(m_name, trouble));
        const std::lock_guard guard(m_lock);
        m_isWhole = isWhole;
        m_isOver = true;
        // After a clean end the received count is the true length, also where none was announced.
        if (trouble.isEmpty())
            m_total = m_received;
        m_changed.notify_all();
    }
    QByteArray read(qint64 from)
    {
        std::unique_lock guard(m_lock);
        m_changed.wait(guard, [=, this] { return m_received > from || m_isOver; });
        // At most 262,144 bytes go out at once. With 1,000,000 received, reading from 900,000
        // gives 100,000; a position past the end gives 0 once the film is over.
        QByteArray bytes(std::clamp<qint64>(m_received - from, 0, 256 * 1024), Qt::Uninitialized);
        // Reading without the lock doesn't hold up the download, and bytes below the count are no
        // longer changed.
        guard.unlock();
        // pread() takes its own offset, so the writer's position stays put. An error of -1 becomes
        // an empty result.
        bytes.truncate(std::max<ssize_t>(0, pread(m_file.handle(), bytes.data(), size_t(bytes.size()), from)));
        return bytes;
    }

    const QString m_name;
    const Url m_url;
    mutable std::mutex m_lock;
    std::condition_variable m_changed;
    QFile m_file;
    qint64 m_received = 0;
    qint64 m_total = -1;                                // unknown until the first bytes are here, or for good
    QString m_refusal;
    std::once_flag m_started;
    bool m_isOver = false, m_isWhole = false, m_isLeft = false;
    std::shared_ptr<HttpStream> m_stream;
};

// The server and its request handler share this table, so a handler still at work keeps it alive
// when the server goes.
struct ADCacheFilms
{
    std::mutex lock;
    QHash<QString, std::shared_ptr<ADCacheFilm>> byName;
};

ADCacheServer::ADCacheServer()
    : m_films(std::make_shared<ADCacheFilms>()), m_folder(LocalServer::open("Cache", [films = m_films](const QByteArray &path, qint64) {
          std::unique_lock guard(films->lock);
          const std::shared_ptr<ADCacheFilm> film = films->byName.value(QString::fromLatin1(path));
          // answer() can wait for the first bytes. Holding the table's lock meanwhile would stall
          // requests for other films and localAddress().
          guard.unlock();
          return film ? film->answer() : LocalServer::Answer();
      }))
{
}

ADCacheServer::~ADCacheServer()
{
    const std::lock_guard guard(m_films->lock);
    for (const auto &film : std::as_const(m_films->byName))
        film->leave();
    m_films->byName.clear();
}

Url ADCacheServer::localAddress(const Url &ad)
{
    const QString name = ADDownloadManager::fileNameOf(ad);
    const std::lock_guard guard(m_films->lock);
    // A new name gets an empty entry, and the reference lets the film made below land in the
    // table.
    std::shared_ptr<ADCacheFilm> &film = m_films->byName[name];
    // A film still on its way is used again, so two players share it. One that is over is
    // replaced, while its readers keep the old object.
    if (!film || film->isOver())                        // asked for again, its file must be gone
        film = std::make_shared<ADCacheFilm>(name, ad);
    return m_folder->url.resolved(QUrl(name));
}
