/*
 * Turns the log files into one zip and clears them away. Packing goes in steps: flush, roll the
 * current file, join the archived files into a single .log beside the package, zip that, then
 * delete the joined file and the rolled ones. Everything works on the first file logger attached;
 * without one there is nothing to pack or clear. Where zipping fails, the partial package is
 * removed, so a package on disk is a complete one.
 */
#include "LogModel/LogFilePackage.h"
#include "LogModel/FileCombine.h"
#include "platform/Clock.h"
#include <QFile>
#include <QFileInfo>
#include <minizip/zip.h>

std::shared_ptr<Log::FileLogger> LogFilePackage::currentFileLogger()
{
    for (const auto &logger : Log::loggers())
        if (auto files = std::dynamic_pointer_cast<Log::FileLogger>(logger))
            return files;
    return nullptr;
}

static zip_fileinfo stamped(const QDateTime &time)
{
    zip_fileinfo information{};
    information.tmz_date.tm_year = time.date().year();
    // The zip library counts months from 0, QDate from 1: March goes in as 2.
    information.tmz_date.tm_mon = time.date().month() - 1;
    information.tmz_date.tm_mday = time.date().day();
    information.tmz_date.tm_hour = time.time().hour();
    information.tmz_date.tm_min = time.time().minute();
    information.tmz_date.tm_sec = time.time().second();
    return information;
}

static bool writeEntry(zipFile package, const QString &path)
{
    QFile file(path);
    const zip_fileinfo information = stamped(Clock::dateTime());
    // The entry gets the bare file name, without its folders. If either step fails no entry is
    // open, so there is none to close.
    if (!file.open(QIODevice::ReadOnly)
        || zipOpenNewFileInZip64(package, QFileInfo(path).fileName().toUtf8(), &information, nullptr, 0, nullptr, 0, nullptr,
                                 Z_DEFLATED, Z_DEFAULT_COMPRESSION, 0) != ZIP_OK)
        return false;
    bool written = true;
    while (written && !file.atEnd()) {
        const QByteArray block = file.read(256 * 1024);
        // An empty block before the end is a read error. It fails the entry and also ends the
        // loop, which would otherwise never reach the end.
        written = !block.isEmpty() && zipWriteInFileInZip(package, block, unsigned(block.size())) == ZIP_OK;
    }
    // The close stands first, so that it happens after a failed write as well.
    return zipCloseFileInZip(package) == ZIP_OK && written;
}

static bool zip(const QString &path, const QString &packagePath)
{
    const zipFile package = zipOpen64(QFile::encodeName(packagePath).constData(), APPEND_STATUS_CREATE);
    if (!package)
        return false;
    bool written = writeEntry(package, path);
    // Closed in every case, both to finish the zip's directory and to let go of the file before it
    // is removed.
    written = zipClose(package, nullptr) == ZIP_OK && written;
    if (!written)
        QFile::remove(packagePath);
    return written;
}

static void deleteLogs(const QStringList &paths)
{
    for (const QString &path : paths) {
        LogDebug("", QStringLiteral("Deleting log file: %1").arg(path));
        QFile::remove(path);
    }
}

bool LogFilePackage::createLogPackageFile(const QString &packagePath)
{
    // Lines still waiting have to reach the file before it is rolled, or they would miss this
    // package.
    Log::flush();
    const auto logger = currentFileLogger();
    if (!logger || logger->files().isEmpty())
        return false;
    logger->roll();
    const QStringList rolled = logger->archivedFiles(); // what rolls from here on waits for the next package
    // Chopping the suffix leaves the dot: "a.zip" becomes "a." and then "a.log".
    const QString combined = packagePath.chopped(QFileInfo(packagePath).suffix().size()) + QStringLiteral("log");
    const bool packed = FileCombine::combineFiles(rolled, combined) && zip(combined, packagePath);
    QFile::remove(combined);
    deleteLogs(rolled);
    return packed;
}

void LogFilePackage::clearFileLogs()
{
    if (const auto logger = currentFileLogger())
        deleteLogs(logger->archivedFiles());
}

void LogFilePackage::clearFileLogsIfExceedMaxSize(qint64 bytes)
{
    const auto logger = currentFileLogger();
    qint64 total = 0;
    // The file being written counts towards the total, though clearing leaves it alone.
    for (const QString &path : logger ? logger->files() : QStringList())
        total += QFileInfo(path).size();
    if (total > bytes)
        clearFileLogs();
}
