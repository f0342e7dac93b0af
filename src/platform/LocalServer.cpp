#include "platform/LocalServer.h"
#include <QCoreApplication>
#include <QHash>
#include <QLibrary>
#include <mutex>

namespace LocalServer {

namespace {
struct Folders
{
    std::mutex lock;
    QHash<QByteArray, Answerer> answerers;
};
}

static Folders &folders()
{
    static auto *const all = new Folders;               // connections may last to the very end
    return *all;
}

static Answer answer(const QByteArray &path, qint64 from)
{
    const qsizetype end = path.indexOf('/', 1);
    Answerer answerer;
    if (end > 0) {
        const std::lock_guard guard(folders().lock);
        answerer = folders().answerers.value(path.mid(1, end - 1));
    }
    return answerer ? answerer(path.mid(end + 1), from) : Answer();
}

static quint16 port()
{
    static const quint16 started = [] {
        QLibrary module(QCoreApplication::applicationDirPath() + QStringLiteral("/liblocalserver"));
        const auto start = reinterpret_cast<quint16 (*)(Answerer)>(module.resolve("startLocalServer"));
        const quint16 port = start ? start(answer) : 0;
        if (!port)
            qWarning("no local server: %s", qUtf8Printable(module.errorString()));
        return port;
    }();
    return started;
}

std::shared_ptr<const Folder> open(const QByteArray &name, Answerer answerer)
{
    if (!port())
        return nullptr;
    const std::lock_guard guard(folders().lock);
    folders().answerers.insert(name, std::move(answerer));
    return std::make_shared<Folder>(QUrl(QStringLiteral("http://127.0.0.1:%1/%2/").arg(port()).arg(QString::fromLatin1(name))));
}

Folder::~Folder()
{
    const std::lock_guard guard(folders().lock);
    folders().answerers.remove(url.path().section(u'/', 1, 1).toLatin1());
}

}
