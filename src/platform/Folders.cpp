/*
 * Builds the application's paths below one home folder: the one that was set, or else a place in
 * the desktop's data folder. Each request for a folder creates it and narrows its permissions
 * again, so one deleted meanwhile comes back. The mark against backups lies on the file itself, as
 * an extended attribute.
 */
#include "platform/Folders.h"
#include <QDir>
#include <QFile>
#include <QStandardPaths>
#include <mutex>
#include <sys/xattr.h>

namespace {
// The desktop's own attribute for "don't back this up".
constexpr char backupAttribute[] = "user.xdg.robots.backup";

std::mutex homeLock;
QString chosen;

// For its owner alone: in there are a phone number, what was watched and bought.
QString made(const QString &path)
{
    QDir().mkpath(path);
    // Only the owner's present rights are kept, none are added: 0755 becomes 0700, 0550 becomes
    // 0500.
    const QFile::Permissions present = QFile::permissions(path), own = present & (QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
    if (present & (QFile::ReadGroup | QFile::WriteGroup | QFile::ExeGroup | QFile::ReadOther | QFile::WriteOther | QFile::ExeOther))
        QFile::setPermissions(path, own);
    return path;
}
}

void Folders::setHome(const QString &path)
{
    std::lock_guard guard(homeLock);
    // Absolute, so that a later change of the working directory doesn't move it. Empty must stay
    // empty, as QDir would make the working directory of it.
    chosen = path.isEmpty() ? QString() : QDir(path).absolutePath();
}

bool Folders::isHomeSet()
{
    std::lock_guard guard(homeLock);
    return !chosen.isEmpty();
}

QString Folders::home()
{
    {
        std::lock_guard guard(homeLock);
        if (!chosen.isEmpty())
            return chosen;
    }
    return QStandardPaths::writableLocation(QStandardPaths::GenericDataLocation) + QStringLiteral("/zoderi");
}

QString Folders::documents() { return made(home() + QStringLiteral("/Documents")); }
QString Folders::library() { return made(home() + QStringLiteral("/Library")); }
QString Folders::caches() { return made(home() + QStringLiteral("/Library/Caches")); }
QString Folders::temporary() { return made(home() + QStringLiteral("/tmp")); }

bool Folders::excludeFromBackup(const QString &path)
{
    return setxattr(QFile::encodeName(path), backupAttribute, "false", 5, 0) == 0;
}

bool Folders::isExcludedFromBackup(const QString &path)
{
    // A value longer than this makes getxattr fail with -1, which counts as not excluded.
    char value[8];
    return getxattr(QFile::encodeName(path), backupAttribute, value, sizeof value) == 5 && !memcmp(value, "false", 5);
}
