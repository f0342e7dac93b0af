#pragma once
#include <QUrl>
#include <functional>
#include <memory>

// A web server for this machine alone, through which libraries that fetch by themselves get what this program has opened,
// and nothing else. It loads when it is first needed, and stays.
namespace LocalServer {

struct Answer
{
    int status = 404;
    QByteArray type = {};
    qint64 size = -1;                                   // of the whole; -1: unknown
    bool hasRanges = true;
    std::function<QByteArray(qint64 from)> read = nullptr;         // some of its bytes from there on; none: no more will come
};

// Answers for what lies below a folder, on a thread of the connection's own, which may wait. `from` is the first byte that
// is wanted; `read` has the last word.
using Answerer = std::function<Answer(const QByteArray &path, qint64 from)>;

// The folder is there for as long as the result is held. None when the server can't run.
struct Folder
{
    const QUrl url;                                     // "http://127.0.0.1:PORT/NAME/"
    Folder(const QUrl &url) : url(url) {}
    ~Folder();
};
std::shared_ptr<const Folder> open(const QByteArray &name, Answerer answerer);

}
