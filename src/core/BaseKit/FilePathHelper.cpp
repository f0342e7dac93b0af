#include "BaseKit/FilePathHelper.h"
#include "BaseKit/Digest.h"
#include "BaseKit/Value.h"
#include "platform/Device.h"
#include "platform/Folders.h"
#include <QDir>

constexpr int K = 1024, M = K * K, G = M * K;

QString FilePathHelper::getDocumentPath() { return Folders::documents(); }

bool FilePathHelper::isExistFile(const QString &path) { return QFileInfo::exists(path); }

void FilePathHelper::deleteFile(const QString &path)
{
    const QFileInfo item(path);
    if (path.isEmpty() || !item.exists())               // an empty path would be the working folder
        return;
    if (item.isDir() && !item.isSymLink())
        QDir(path).removeRecursively();
    else
        QFile::remove(path);
}

bool FilePathHelper::addSkipBackupAttributeToItemAtURL(const QUrl &url)
{
    const QString path = url.toLocalFile();
    return isExistFile(path) && number(Device::systemVersion()) >= 5.1 && Folders::excludeFromBackup(path);
}

// Both pass through single precision, as the numbers in reports always have.
quint64 FilePathHelper::getFreeDiskspace() { return quint64(float(Device::freeDiskSpace(Folders::documents()))); }

quint64 FilePathHelper::getTotalDiskspace() { return quint64(float(Device::totalDiskSpace(Folders::documents()))); }

QString FilePathHelper::getDiskSpaceInfo()
{
    const quint64 total = getTotalDiskspace();
    if (total == 0)
        return {};
    return QString::asprintf("%.2f GB 可用/总共 %.2f GB", double(getFreeDiskspace()) / G, double(total) / G);
}

QString FilePathHelper::getFileSizeString(const QVariant &bytes)
{
    const float size = float(number(bytes));
    if (size >= M)
        return QString::asprintf("%1.2fM", double(size / K / K));
    return size < K ? QString::asprintf("%1.2fB", double(size)) : QString::asprintf("%1.2fK", double(size / K));
}

float FilePathHelper::getFileSizeNumber(const QString &size)
{
    for (const auto &[unit, bytes] : {std::pair(u'M', M), std::pair(u'K', K), std::pair(u'B', 1)})
        if (const qsizetype at = size.indexOf(unit); at >= 0 && at < 1000)
            return float(number(size.first(at))) * float(bytes);
    return float(number(size));
}

QString FilePathHelper::md5StringForData(const QByteArray &data) { return MD5EncodedString(data).toLower(); }

QString FilePathHelper::md5StringForString(const QString &text)
{
    return text.isEmpty() ? md5StringForData({}) : md5StringFromString(text);
}
