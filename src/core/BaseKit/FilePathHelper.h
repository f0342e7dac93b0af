#pragma once
#include <QUrl>
#include <QVariant>

// Files, room on the disk, and sizes as people read them.
class FilePathHelper
{
public:
    static QString getDocumentPath();
    static bool isExistFile(const QString &path);
    static void deleteFile(const QString &path);        // a folder with all it holds
    static bool addSkipBackupAttributeToItemAtURL(const QUrl &url);

    static quint64 getFreeDiskspace();                  // where Documents lie; 0 when that can't be read
    static quint64 getTotalDiskspace();
    static QString getDiskSpaceInfo();                  // "3.20 GB 可用/总共 64.00 GB"

    static QString getFileSizeString(const QVariant &bytes);           // "1.50M"
    static float getFileSizeNumber(const QString &size);               // and back

    static QString md5StringForData(const QByteArray &data);           // 32 lower-case digits
    static QString md5StringForString(const QString &text);
};
