#include "DownloadModel/utils/DownloadFiles.h"
#include <QDir>
#include <QStorageInfo>
#include <cerrno>
#include <cstdio>

QString extensionOf(const QString &name) { return name.contains(u'.') ? name.section(u'.', -1) : QString(); }

QString safeFileName(const QString &title, int copy)
{
    QString name = QString::fromUtf8(title.toUtf8());   // without halves of characters
    for (QChar &c : name)
        if (c == u'/' || c.category() == QChar::Other_Control)
            c = u'_';
    if (name.isEmpty() || name.startsWith(u'.'))
        name.prepend(u'_');
    const qsizetype extension = extensionOf(name).size();
    QString end = extension > 0 && extension <= 8 ? name.last(extension + 1) : QString();
    name.chop(end.size());
    if (copy > 1)
        end.prepend(QStringLiteral(" (%1)").arg(copy));
    name.truncate(255);
    while ((name + end).toUtf8().size() > 255 || (!name.isEmpty() && name.back().isHighSurrogate()))
        name.chop(1);
    return name + end;
}

bool placeFile(const QString &location, const QString &target)
{
    const QDir folder = QFileInfo(target).dir();
    const auto move = [&](const QString &from) { return std::rename(QFile::encodeName(from), QFile::encodeName(target)) == 0; };
    if (target.isEmpty() || !folder.mkpath(QStringLiteral(".")))
        return false;
    if (move(location))
        return true;
    if (errno != EXDEV)
        return false;
    // The folder is a link to another disk. What a killed copy leaves must not count as a video there.
    QDir aside(folder.filePath(QStringLiteral(".copy")));
    aside.removeRecursively();
    if (QStorageInfo(folder).bytesAvailable() < QFileInfo(location).size()) {
        errno = ENOSPC;                                 // at once: each further try would copy until the disk is full
        return false;
    }
    aside.mkpath(QStringLiteral("."));
    const QString copy = aside.filePath(QStringLiteral("file"));
    const bool isPlaced = QFile::copy(location, copy) && move(copy) && QFile::remove(location);
    aside.removeRecursively();
    return isPlaced;
}

QString storedName(const FileModel &record)
{
    const QString name = text(record.targetPath).section(u'/', -1), title = text(record.fileName);
    if (!name.isEmpty() && name != QLatin1String(".") && name != QLatin1String(".."))
        return name;
    return title.isEmpty() ? QString() : safeFileName(title);
}
