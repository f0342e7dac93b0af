#pragma once
#include "NetworkModel/Record.h"

// One download, from its adding to its playing. Main thread.
class FileModel : public RestAutoMappingObject
{
    Q_GADGET
    RECORD(FileModel, RestAutoMappingObject)
    VALUE(fileID)                                       // the video's id as text; made up for a file that was found
    VALUE(categoryId)
    VALUE(fileName)                                     // the title with ".MP4"; the file's own name ends `targetPath`
    VALUE(fileSize)                                     // bytes, as text
    VALUE(fileType)
    VALUE(selectIndex)
    VALUE(fileDefine)
    VALUE(typeId)
    VALUE(selectName)
    VALUE(isFirstReceived)                              // begun, and no bytes since
    VALUE(fileReceivedSize)                             // bytes, as text
    VALUE(fileReceivedData)                             // resume data
    VALUE(fileURL)                                      // a dispatcher's address, or a path below `domainsArr`
    VALUE(domainsArr)
    VALUE(time)
    VALUE(targetPath)
    VALUE(tempPath)
    VALUE(isDownloading)                                // these three: see `state`
    VALUE(willDownloading)
    VALUE(error)
    VALUE(isP2P)
    VALUE(isFinished)
    VALUE(PostPointer)
    VALUE(postUrl)
    VALUE(fileUploadSize)
    VALUE(usrname)
    VALUE(MD5)
    VALUE(fileimage)
    VALUE(downLoadSpeed)                                // "120K/s"
    VALUE(createTime)
    VALUE(collectionId)
    VALUE(collectionName)
    VALUE(collectionImage)
    VALUE(rootid)
    VALUE(dotShowed)                                    // it has been opened for playing
    VALUE(playbackTime)                                 // seconds
    VALUE(totalTime)
public:
    FileModel();
    int cdnType = 0;                                    // these two are for this run only
    QStringList failedHosts;

    QString key() const override { return text(fileID); }
    QString shortName() const;                          // without ".MP4"; a name of up to four characters whole
    double progress() const;                            // 0 to just below 1

    // Of an unfinished download. One runs at a time; off Wi-Fi it may be without a transfer.
    enum State { Running, Queued, JustAdded, Paused, Failed };
    State state() const;
    void setState(State state);
    void changed() const;                               // tells those who show it

    bool canRetry();                                    // yes, yes, no, and so on
    int getRetryCount() const { return m_retries; }

    QVariantMap encoded() const override;
    void decode(const QVariantMap &fields) override;

private:
    int m_retries = 0;
};
using FileModelPtr = std::shared_ptr<FileModel>;

// For views that follow the downloads. The engine may be in the middle of a change: show, and change nothing.
class DownloadChanges : public QObject
{
    Q_OBJECT
public:
    static DownloadChanges &shared();
signals:
    void recordChanged(const QString &key);             // its state, sizes or speed
    void downloadListChanged();                         // which records it holds
    void finishListChanged();
};
