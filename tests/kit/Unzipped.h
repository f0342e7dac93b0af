#pragma once
#include <QFile>
#include <minizip/unzip.h>

// The name and the text of a zip's single entry.
inline std::pair<QString, QString> unzipped(const QString &path)
{
    const unzFile zip = unzOpen64(QFile::encodeName(path).constData());
    unz_global_info64 all{};
    unz_file_info64 information{};
    char name[256] = {};
    if (!zip || unzGetGlobalInfo64(zip, &all) != UNZ_OK || all.number_entry != 1 || unzOpenCurrentFile(zip) != UNZ_OK)
        return {};
    unzGetCurrentFileInfo64(zip, &information, name, sizeof name, nullptr, 0, nullptr, 0);
    QByteArray text(qsizetype(information.uncompressed_size), 0);
    unzReadCurrentFile(zip, text.data(), unsigned(text.size()));
    const bool whole = unzCloseCurrentFile(zip) == UNZ_OK;  // compares the checksum
    unzClose(zip);
    return {name, whole ? QString::fromUtf8(text) : QString()};
}
