/*
 * Joins files into one in the order given, block by block, and stops before the file that would
 * exceed the limit. A file that can't be read is passed over, while a failed write ends the work
 * and removes the output.
 */
#include "LogModel/FileCombine.h"
#include <QFile>

static bool append(QFile &output, QFile &input)
{
    while (!input.atEnd()) {
        const QByteArray block = input.read(256 * 1024);
        if (block.isEmpty())
            return true;                                // unreadable from here on; what was read counts
        if (output.write(block) != block.size())
            return false;
    }
    return true;
}

bool FileCombine::combineFiles(const QStringList &paths, const QString &combinedFilePath)
{
    constexpr qint64 largest = 50 * 1024 * 1024;
    QFile output(combinedFilePath);
    if (!output.open(QIODevice::WriteOnly | QIODevice::Truncate))
        return false;
    bool written = true;
    qint64 total = 0;
    for (const QString &path : paths) {
        QFile input(path);
        total += input.size();
        // Sizes of 30, 15 and 10 MiB add up to 30, 45 and 55, so the first two are joined.
        if (!written || total > largest)
            break;
        written = !input.open(QIODevice::ReadOnly) || append(output, input);
    }
    // Flushed first, so that an error in writing the buffered rest counts too.
    written = output.flush() && written && output.size() > 0;
    output.close();
    if (!written)
        output.remove();
    return written;
}
