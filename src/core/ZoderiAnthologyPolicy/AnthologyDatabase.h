#pragma once
#include "BaseKit/Database.h"
#include "NetworkModel/Record.h"

// What was played of each series, and how far: one row an episode and one a series, which names the episode played last.

class CollectionInfoModel : public DynamicCodingJsonData
{
    Q_GADGET
    RECORD(CollectionInfoModel, DynamicCodingJsonData)
    VALUE(cid)
    VALUE(cName)
    VALUE(rootId)                                       // its top-level category
    VALUE(ended)                                        // the series is complete
    VALUE(currentAnthologyVideoId)                      // the episode played last
    VALUE(nextAnthologyVideoId)                         // the one after it
    VALUE(total)
    VALUE(cpicUrl)
    VALUE(cext1)
    VALUE(cext2)
    VALUE(currentAntholoyEnded)                         // the episode played last was played to its end
};

class PlayRecordModel : public DynamicCodingJsonData    // an episode's row alone
{
    Q_GADGET
    RECORD(PlayRecordModel, DynamicCodingJsonData)
    VALUE(cid)
    VALUE(videoId)
    VALUE(videoName)
    VALUE(anthologyIndex)
    VALUE(havePlayed)
    VALUE(timestamp)
    VALUE(headPosition)
    VALUE(tailPosition)
    VALUE(playPosition)
    VALUE(picUrl)
    VALUE(ext1)
    VALUE(ext2)
};

// Both rows of one play, and what every question about them answers: a field without a value in the row is a null
// value; one that wasn't asked for, or for which there is no row, is invalid.
class PlayVideoInfoModel : public CollectionInfoModel
{
    Q_GADGET
    RECORD(PlayVideoInfoModel, CollectionInfoModel)
    VALUE(videoId)
    VALUE(videoName)
    VALUE(anthologyIndex)                               // its position in the series, counted as on the cards
    VALUE(havePlayed)
    VALUE(timestamp)
    VALUE(headPosition)
    VALUE(tailPosition)
    VALUE(playPosition)
    VALUE(picUrl)
    VALUE(ext1)
    VALUE(ext2)
    VALUE(updateVideoList)                              // the card's newest episodes; not stored
    VALUE(duration)
};
using PlayVideoInfo = std::shared_ptr<PlayVideoInfoModel>;

class AnthologyDBManager
{
public:
    static AnthologyDBManager &sharedDBManager();
    Database db;
private:
    AnthologyDBManager();
};

struct AnthologyStore                                   // both rows or none
{
    static bool storePlayVideoRecord(const PlayVideoInfoModel &play);  // false when the episode has a row already
    static bool updatePlayVideoRecord(const PlayVideoInfoModel &play);
    static QVariantList playRecordValuesToArray(const PlayVideoInfoModel &play);
    static QVariantList collectionValuesToArray(const PlayVideoInfoModel &play);
};

struct AnthologyQuery
{
    static PlayVideoInfo queryLocalPlayVideoInfoByCurrentPlayCid(const QString &cid);          // never null
    static PlayVideoInfo queryLocalPlayRecordByVideoId(const QString &videoId);                // null without a row
    static PlayVideoInfo queryLocalcCollectionInfoByCurrentPlayVideoId(const QString &videoId);   // never null
    static qint64 queryPlayRecordCount();
};

struct AnthologyDelete
{
    static bool deletePlayRecordWithMaxCount(qint64 maxCount, qint64 totalCount);              // the oldest go
};
