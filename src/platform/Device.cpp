#include "platform/Device.h"
#include "platform/Archive.h"
#include "platform/Folders.h"
#include <QFile>
#include <QHash>
#include <QSysInfo>
#include <QUuid>
#include <malloc.h>
#include <mutex>
#include <sys/statvfs.h>
#include <sys/sysinfo.h>

namespace {
std::mutex deviceLock;
QString version = QStringLiteral("9.3");
QSizeF screen(375, 667);
QHash<QString, QString> identifiers;                    // by path

// A UUID that is made once and kept in a file of its own.
QString identifier(const QString &name)
{
    const QString path = Folders::library() + QLatin1Char('/') + name;
    std::lock_guard guard(deviceLock);
    QString &known = identifiers[path];
    if (known.isEmpty()) {
        QUuid stored = QUuid::fromString(QString::fromLatin1(Archive::readFile(path).value.toByteArray().left(64)).trimmed());
        if (stored.isNull()) {
            stored = QUuid::createUuid();
            Archive::writeFile(path, stored.toByteArray(QUuid::WithoutBraces).toUpper() + '\n');
        }
        known = stored.toString(QUuid::WithoutBraces).toUpper();
    }
    return known;
}
}

QString Device::name() { return QSysInfo::machineHostName(); }
QString Device::model() { return QStringLiteral("iPhone"); }
QString Device::machine() { return QStringLiteral("iPhone8,1"); }

QString Device::systemVersion()
{
    std::lock_guard guard(deviceLock);
    return version;
}

float Device::systemVersionNumber() { return systemVersion().section(QLatin1Char('.'), 0, 1).toFloat(); }

QString Device::systemVersionText() { return QString::number(systemVersionNumber(), 'f', 6); }

void Device::setSystemVersion(const QString &other)
{
    std::lock_guard guard(deviceLock);
    version = other;
}

QString Device::installationId() { return identifier(QStringLiteral("InstallationId")); }
QString Device::advertisingId() { return identifier(QStringLiteral("AdvertisingId")); }

QSizeF Device::screenSize()
{
    std::lock_guard guard(deviceLock);
    return screen;
}

void Device::setScreenSize(const QSizeF &points)
{
    std::lock_guard guard(deviceLock);
    screen = points;
}

quint64 Device::physicalMemory()
{
    struct sysinfo info;
    return sysinfo(&info) == 0 ? quint64(info.totalram) * info.mem_unit : 0;
}

quint64 Device::usedHeap()
{
    const auto info = mallinfo2();
    return info.uordblks + info.hblkhd;
}

quint64 Device::freeDiskSpace(const QString &path)
{
    struct statvfs info;
    return statvfs(QFile::encodeName(path), &info) == 0 ? quint64(info.f_bavail) * info.f_frsize : 0;
}

quint64 Device::totalDiskSpace(const QString &path)
{
    struct statvfs info;
    return statvfs(QFile::encodeName(path), &info) == 0 ? quint64(info.f_blocks) * info.f_frsize : 0;
}
