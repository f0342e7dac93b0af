/*
 * Keeps failed uploads in one folder, as an archive and, if there is one, a package named after it
 * with ".zip" added. push() moves the package in before it writes the archive, which records the
 * new path. allOperations() reads the archives back and leaves the good ones on disk, so the
 * caller removes them once they are dealt with.
 */
#include "LogModel/FailedRetryManager.h"
#include "platform/Clock.h"
#include "platform/Log.h"
#include <QDir>

bool FailedRetryPolicy::matchRetryIntervalCondition(double since) const { return Clock::now() - since >= retryInterval; }

static QString packageOf(const QString &archive) { return archive + QStringLiteral(".zip"); }

static void drop(const QString &archive)
{
    QFile::remove(archive);
    QFile::remove(packageOf(archive));
}

static QFileInfoList archives(const QString &folder)
{
    // By name, which holds the time of the push, so the oldest come first and keep their room when
    // the size limit is reached.
    return QDir(folder).entryInfoList({QStringLiteral("*.request.archived")}, QDir::Files, QDir::Name);
}

FailedRetryManager::FailedRetryManager(const QString &rootDirectory, qint64 maxSize, const FailedRetryPolicy &policy)
    : rootDirectory(rootDirectory), maxSize(maxSize), failedRetryPolicy(policy)
{
    QDir().mkpath(rootDirectory);
}

bool FailedRetryManager::push(const LogSubmitOperation::Ptr &operation)
{
    if (!operation)
        return false;
    const QDir folder(rootDirectory);
    QString archive;
    // Five decimals and a step of 0.00001 change the last digit, so two pushes at the same moment
    // get different names.
    for (double time = Clock::now(); archive.isEmpty() || QFileInfo::exists(archive); time += 0.00001)
        archive = folder.filePath(QStringLiteral("log-%1.request.archived").arg(time, 0, 'f', 5));

    const QString package = text(operation->zipFilePath);
    // A rename fails between file systems, hence the copy; the original is then removed by hand.
    if (QFileInfo(package).isFile() && (QFile::rename(package, packageOf(archive)) || QFile::copy(package, packageOf(archive)))) {
        QFile::remove(package);
        operation->zipFilePath = packageOf(archive);
    }
    if (Archive::write(archive, objectOf(operation)))
        return true;
    LogError("LogModel|", QStringLiteral("A failed upload can't be kept at %1").arg(archive));
    drop(archive);
    return false;
}

QList<FailedRetryObject> FailedRetryManager::allOperations() const
{
    QList<FailedRetryObject> found;
    qint64 total = 0;
    for (const QFileInfo &file : archives(rootDirectory)) {
        total += file.size();
        // The total includes archives that are skipped or dropped. With a limit of 100, sizes 60,
        // 50 and 10 add up to 60, 110 and 120, so the last two go. A limit below 1 means none.
        const bool fits = maxSize < 1 || total <= maxSize;
        const Archive::File stored = fits ? Archive::read(file.filePath()) : Archive::File();
        if (stored.found == Archive::Found::Unreadable)
            continue;                                   // another time
        const auto operation = record<LogSubmitOperation>(stored.value);
        if (!operation) {
            LogWarn("LogModel|", QStringLiteral("Dropping %1: %2").arg(file.fileName(), QLatin1String(fits ? "damaged" : "no room")));
            drop(file.filePath());
            continue;
        }
        // The application's folders can move between launches.
        QFileInfo package(text(operation->zipFilePath));
        // Looks for the same file name in today's folder when the recorded path leads nowhere.
        if (!package.exists())
            package.setFile(QDir(rootDirectory), package.fileName());
        const bool isPackage = package.isFile() && package.suffix() == QLatin1String("zip");
        // Without its package the upload stays, and its fields are sent alone.
        operation->zipFilePath = isPackage ? package.filePath() : QString();
        found.append({operation, file.filePath()});
    }
    return found;
}

void FailedRetryManager::clear() const
{
    for (const QFileInfo &file : archives(rootDirectory))
        drop(file.filePath());
}
