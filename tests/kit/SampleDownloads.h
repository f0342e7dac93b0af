#pragma once
#include "DownloadModel/DownloadModel.h"
#include "DownloadModel/utils/DownloadUtils.h"
#include <QFile>
#include <QUrl>

// Downloads for the offline pages to show.
namespace SampleDownloads {

// Adds an episode of 青石巷, which the engine fetches from the sample service.
inline FileModelPtr start(const QUrl &service, int episode)
{
    const QString key = QString::number(201000 + episode), base = service.toString(QUrl::StripTrailingSlash);
    DownloadModel::sharedModel().downFileUrl({.url = "/film/" + key + "/0.mp4?gsid=1&download=1",
                                              .videoDomains = QVariantList{base + "/dispatch/1"},
                                              .filename = QString("青石巷 第%1集.MP4").arg(episode),
                                              .fileId = key,
                                              .collectionId = 201,
                                              .collectionName = "青石巷",
                                              .rootId = 2});
    return DownloadList::singleton().objectAtKey(key);
}

// One that is finished already. Its file is no film.
inline FileModelPtr finished(const QString &key, const QString &name, const QVariant &collectionId = {}, int root = 2)
{
    DownloadModel::sharedModel();                       // it tidies the folder when it starts
    const auto record = std::make_shared<FileModel>();
    record->fileID = key;
    record->fileName = name + ".MP4";
    record->targetPath = DownloadUtils::getTargetPathWithBasepath("DownLoad", "Movie") + '/' + name + ".MP4";
    record->fileSize = "12897485";
    record->isFinished = true;
    record->collectionId = collectionId;
    record->collectionName = "合集" + text(collectionId);
    record->rootid = root;
    if (QFile file(text(record->targetPath)); file.open(QIODevice::WriteOnly))
        file.write("no film");
    FinishList::singleton().addFinishData(record);
    return record;
}

inline void deleteAll()
{
    for (const FileModelPtr &record : DownloadList::singleton().array())
        DownloadModel::sharedModel().deleteRequest(record, false);
    for (const FileModelPtr &record : FinishList::singleton().array())
        DownloadModel::sharedModel().deleteFinishFile(record);
}

}
