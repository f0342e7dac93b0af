#include "BaseKit/FileSizeUtils.h"
#include <QDirIterator>
#include <sys/stat.h>

qint64 FileSizeUtils::fileSizeAtPath(const QString &path)
{
    struct stat item;
    return ::lstat(QFile::encodeName(path).constData(), &item) == 0 ? qint64(item.st_size) : 0;
}

qint64 FileSizeUtils::folderSizeAtPath(const QString &path)
{
    if (path.isEmpty())                                 // it would be the working folder
        return 0;
    qint64 sum = 0;
    QDirIterator items(path, QDir::AllEntries | QDir::Hidden | QDir::System | QDir::NoDotAndDotDot, QDirIterator::Subdirectories);
    while (items.hasNext())
        sum += fileSizeAtPath(items.next());
    return sum;
}
