#pragma once
#include <QStringList>

class FileCombine
{
public:
    // Joins the first files whose sizes add up to at most 50 MiB. False, and no file, when nothing came of it.
    static bool combineFiles(const QStringList &paths, const QString &combinedFilePath);
};
