#pragma once
#include "platform/Log.h"

// The log files on their way into a package.
class LogFilePackage
{
public:
    static std::shared_ptr<Log::FileLogger> currentFileLogger();       // the first one attached, if any
    // Zips all that was logged so far and deletes those log files, also when zipping fails. False: there is no package.
    static bool createLogPackageFile(const QString &packagePath);
    static void clearFileLogs();                        // the archived ones; the one being written stays
    static void clearFileLogsIfExceedMaxSize(qint64 bytes);
};
