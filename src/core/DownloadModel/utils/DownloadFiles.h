#pragma once
#include "DownloadModel/FileModel.h"

// A download's title comes from the service and may be anything; its file's name is made from it.

// One entry of a folder: not hidden, at most 255 bytes, and the title itself where that will do. From `copy` 2 on it
// is numbered.
QString safeFileName(const QString &title, int copy = 1);
QString storedName(const FileModel &record);            // of its file, wherever the folder lies; empty when it has none
QString extensionOf(const QString &name);               // after the last dot
bool placeFile(const QString &location, const QString &target);        // moves it in one step, over what lies there
