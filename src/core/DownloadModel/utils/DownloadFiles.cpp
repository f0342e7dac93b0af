/*
 * Makes file names out of titles and moves files into place. storedName() takes the last part of
 * the recorded path first and asks safeFileName() only when that gives no usable name.
 */
#include "DownloadModel/utils/DownloadFiles.h"
#include <QFile>
#include <cstdio>

QString extensionOf(const QString &name) { return name.contains(u'.') ? name.section(u'.', -1) : QString(); }

QString safeFileName(const QString &title, int copy)
{
    QString name = QString::fromUtf8(title.toUtf8());   // without halves of characters
    for (QChar &c : name)
        if (QStringView(u"/\\:*?\"<>|").contains(c) || c.category() == QChar::Other_Control)      // no memory stick takes these
            c = u'_';
    if (name.isEmpty() || name.startsWith(u'.'))
        name.prepend(u'_');
    const qsizetype extension = extensionOf(name).size();
    // Set aside with its dot, so that numbering and shortening touch the stem alone: "a.mp4" as
    // copy 2 gives "a" and " (2).mp4".
    QString end = extension > 0 && extension <= 8 ? name.last(extension + 1) : QString();
    name.chop(end.size());
    if (copy > 1)
        end.prepend(QStringLiteral(" (%1)").arg(copy));
    // A UTF-16 unit needs at least one byte, so more than 255 can't fit; this spares the loop
    // below long titles.
    name.truncate(255);
    while ((name + end).toUtf8().size() > 255 || (!name.isEmpty() && name.back().isHighSurrogate()))
        name.chop(1);
    return name + end;
}

bool placeFile(const QString &location, const QString &target)
{
    return std::rename(QFile::encodeName(location), QFile::encodeName(target)) == 0;
}

QString storedName(const FileModel &record)
{
    const QString name = text(record.targetPath).section(u'/', -1), title = text(record.fileName);
    if (!name.isEmpty() && name != QLatin1String(".") && name != QLatin1String(".."))
        return name;
    return title.isEmpty() ? QString() : safeFileName(title);
}
