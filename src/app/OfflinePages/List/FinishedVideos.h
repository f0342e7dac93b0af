#pragma once
#include "DownloadModel/FileModel.h"
#include <QMap>

// The finished downloads as the viewer knows them: collections, and videos that stand alone.
struct FinishedVideos
{
    static FinishedVideos classifyFinishList();
    static bool hasNumberedEpisodes(const FileModel &record);   // shows, series and cartoons

    QMap<QString, QList<FileModelPtr>> collections;     // by their id; numbered episodes ascend, others are newest first
    QList<FileModelPtr> singles;                        // newest first
};
