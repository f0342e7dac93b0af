#pragma once
#include <QString>

class FileSizeUtils
{
public:
    static qint64 fileSizeAtPath(const QString &path);  // a link counts with its own size; 0 when there is nothing
    static qint64 folderSizeAtPath(const QString &path);       // everything below it, the sub-folders' entries too
};
