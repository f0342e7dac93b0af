#include "WebPages/Engine/WebStore.h"
#include "platform/Folders.h"
#include <QDir>

// The engine can't be told to forget, and goes on writing into a folder that it has opened. So each time has a folder of
// its own, named by its number.
static QDir stores() { return Folders::library() + QStringLiteral("/Web"); }

static QStringList numbers() { return stores().entryList(QDir::Dirs | QDir::NoDotAndDotDot); }

static int latest()
{
    int found = 0;
    for (const QString &number : numbers())
        found = std::max(found, number.toInt());
    return found;
}

static QString begin(int number)
{
    for (const QString &other : numbers())
        if (other.toInt() != number)
            QDir(stores().filePath(other)).removeRecursively();
    const QString path = stores().filePath(QString::number(number));
    QDir().mkpath(path);
    return path;
}

static QString &current()
{
    static QString path = begin(std::max(1, latest()));
    return path;
}

QString WebStore::folder() { return current(); }
void WebStore::clear() { current() = begin(latest() + 1); }
