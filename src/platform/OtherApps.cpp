#include "platform/OtherApps.h"
#include <QDesktopServices>
#include <QFile>
#include <QStandardPaths>

static bool isOpenable(const QUrl &url)
{
    static const QStringList filesAndScripts{"file", "qrc", "data", "blob", "javascript", "vbscript"};
    return url.isValid() && !url.scheme().isEmpty() && !filesAndScripts.contains(url.scheme());
}

// The desktop keeps its programs' schemes as lines "x-scheme-handler/NAME=PROGRAM;".
static bool isRegisteredIn(const QString &list, const QByteArray &scheme)
{
    QFile file(list);
    if (!file.open(QFile::ReadOnly))
        return false;
    const QByteArray start = "x-scheme-handler/" + scheme + '=';
    while (!file.atEnd())
        if (const QByteArray line = file.readLine().trimmed(); line.startsWith(start) && line.size() > start.size())
            return true;
    return false;
}

bool OtherApps::canOpen(const QUrl &url)
{
    if (!isOpenable(url))
        return false;
    const QStringList lists = QStandardPaths::locateAll(QStandardPaths::GenericConfigLocation, "mimeapps.list")
        + QStandardPaths::locateAll(QStandardPaths::ApplicationsLocation, "mimeinfo.cache")
        + QStandardPaths::locateAll(QStandardPaths::ApplicationsLocation, "mimeapps.list");
    const QByteArray scheme = url.scheme().toLatin1();
    return std::any_of(lists.begin(), lists.end(), [&](const QString &list) { return isRegisteredIn(list, scheme); });
}

bool OtherApps::open(const QUrl &url) { return isOpenable(url) && QDesktopServices::openUrl(url); }
