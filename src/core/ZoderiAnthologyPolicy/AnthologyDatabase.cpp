#include "ZoderiAnthologyPolicy/AnthologyDatabase.h"
#include "BaseKit/DataDiskCache.h"
#include "BaseKit/FailureRecord.h"
#include "platform/Log.h"

static const QStringList tables{
    QStringLiteral("CREATE TABLE IF NOT EXISTS 'tb_playrecord' ('videoId' TEXT PRIMARY KEY, 'videoName' TEXT, "
                   "'cid' TEXT not null, 'anthologyIndex' INTEGER not null, 'havePlayed' INTEGER not null, "
                   "'timestamp' INTEGER not null, 'headPosition' INTEGER, 'tailPosition' INTEGER, 'playPosition' INTEGER, "
                   "'picUrl' TEXT, 'duration' DOUBLE, 'ext1' TEXT, 'ext2' TEXT)"),
    QStringLiteral("CREATE TABLE IF NOT EXISTS 'tb_collectioninfo' ('cid' TEXT PRIMARY KEY, 'cName' TEXT not null, "
                   "'rootId' TEXT not null, 'ended' INTEGER not null, 'currentAnthologyVideoId' TEXT not null, "
                   "'nextAnthologyVideoId' TEXT, 'timestamp' INTEGER not null, 'picUrl' TEXT, 'CurrentAntholoyEnded' INTEGER, "
                   "'total' INTEGER, 'ext1' TEXT, 'ext2' TEXT)")};

AnthologyDBManager::AnthologyDBManager()
    : db(DataDiskCache::cachePathForKeyPath(QStringLiteral("zed.urizeda.radize.zirevavuz.AV")), tables)
{
    db.onDamage = [this] {
        publishRecordNotification(QStringLiteral("03."), QStringLiteral("reason:damaged database____track:") + db.damagedPath(), false);
    };
    const QString outcome = db.open() ? QStringLiteral("success to creating %1 table") : QStringLiteral("error when creating %1 table");
    for (const char *table : {"PlayRecord", "Collection"})
        LogInfo("AnthologyDB|", outcome.arg(QLatin1String(table)));
}

AnthologyDBManager &AnthologyDBManager::sharedDBManager()
{
    static AnthologyDBManager manager;
    return manager;
}

static Database &database() { return AnthologyDBManager::sharedDBManager().db; }

static QVariant numberOf(const QVariant &value) { return isPresent(value) ? value : QVariant(0); }

QVariantList AnthologyStore::playRecordValuesToArray(const PlayVideoInfoModel &play)
{
    return {text(play.videoId), text(play.videoName), text(play.cid), numberOf(play.anthologyIndex), numberOf(play.havePlayed),
            numberOf(play.timestamp), numberOf(play.headPosition), numberOf(play.tailPosition), numberOf(play.playPosition),
            text(play.picUrl), number(play.duration), text(play.ext1), text(play.ext2)};
}

QVariantList AnthologyStore::collectionValuesToArray(const PlayVideoInfoModel &play)
{
    return {text(play.cid), text(play.cName), text(play.rootId), numberOf(play.ended), text(play.currentAnthologyVideoId),
            text(play.nextAnthologyVideoId), numberOf(play.timestamp), text(play.cpicUrl), numberOf(play.currentAntholoyEnded),
            numberOf(play.total), text(play.cext1), text(play.cext2)};
}

static bool store(const char *how, const PlayVideoInfoModel &play)
{
    const QString episode = QLatin1String(how) + QStringLiteral(
        " INTO tb_playrecord (videoId,videoName,cid,anthologyIndex,havePlayed,timestamp,headPosition,tailPosition,playPosition,"
        "picUrl,duration,ext1,ext2) VALUES(?,?,?,?,?,?,?,?,?,?,?,?,?)");
    const QString series = QStringLiteral(
        "REPLACE INTO tb_collectioninfo (cid,cName,rootId,ended,currentAnthologyVideoId,nextAnthologyVideoId,timestamp,picUrl,"
        "CurrentAntholoyEnded,total,ext1,ext2) VALUES(?,?,?,?,?,?,?,?,?,?,?,?)");
    return database().transaction([&] {
        return database().execute(episode, AnthologyStore::playRecordValuesToArray(play))
            && database().execute(series, AnthologyStore::collectionValuesToArray(play));
    });
}

bool AnthologyStore::storePlayVideoRecord(const PlayVideoInfoModel &play) { return store("INSERT", play); }
bool AnthologyStore::updatePlayVideoRecord(const PlayVideoInfoModel &play) { return store("REPLACE", play); }

// The fields a question asks for; a column that the row lacks or that is NULL gives a null value.
static const QStringList episodeFields{
    QStringLiteral("cid"),          QStringLiteral("videoId"),      QStringLiteral("videoName"),    QStringLiteral("anthologyIndex"),
    QStringLiteral("havePlayed"),   QStringLiteral("timestamp"),    QStringLiteral("headPosition"), QStringLiteral("tailPosition"),
    QStringLiteral("playPosition"), QStringLiteral("picUrl"),       QStringLiteral("ext1"),         QStringLiteral("ext2"),
    QStringLiteral("duration")};
static const QStringList allFields = episodeFields
    + QStringList{QStringLiteral("cName"), QStringLiteral("rootId"), QStringLiteral("ended"),
                  QStringLiteral("currentAnthologyVideoId"), QStringLiteral("nextAnthologyVideoId"), QStringLiteral("total"),
                  QStringLiteral("currentAntholoyEnded")};

// From the first row, if there is one. Films outside any series have no id of one, and nothing in common.
static PlayVideoInfo answer(const QString &statement, const QString &id, const QStringList &fields)
{
    if (id.isEmpty())
        return nullptr;
    const auto rows = database().rows(statement, {id});
    if (!rows || rows->isEmpty())
        return nullptr;
    auto found = std::make_shared<PlayVideoInfoModel>();
    for (const QString &field : fields) {
        const QVariant value = rows->first()[field];
        found->setValue(field, value.isValid() ? value : QVariant::fromValue(nullptr));
    }
    return found;
}

static PlayVideoInfo orEmpty(const PlayVideoInfo &found) { return found ? found : std::make_shared<PlayVideoInfoModel>(); }

// Where both tables have a column, the series' counts: it comes later.
PlayVideoInfo AnthologyQuery::queryLocalPlayVideoInfoByCurrentPlayCid(const QString &cid)
{
    return orEmpty(answer(QStringLiteral("SELECT t1.*,t2.* from tb_playrecord t1,tb_collectioninfo t2 where t1.cid = ? "
                                         "and t1.videoId = t2.currentAnthologyVideoId and t1.cid = t2.cid "
                                         "order by t1.timestamp desc LIMIT 1"), cid, allFields));
}

PlayVideoInfo AnthologyQuery::queryLocalPlayRecordByVideoId(const QString &videoId)
{
    return answer(QStringLiteral("SELECT t1.* from tb_playrecord t1 where t1.videoId = ?"), videoId, episodeFields);
}

PlayVideoInfo AnthologyQuery::queryLocalcCollectionInfoByCurrentPlayVideoId(const QString &videoId)
{
    return orEmpty(answer(QStringLiteral("SELECT t1.* from tb_collectioninfo t1 where t1.currentAnthologyVideoId = ? "
                                         "order by t1.timestamp desc LIMIT 1"), videoId, allFields));
}

qint64 AnthologyQuery::queryPlayRecordCount()
{
    const auto rows = database().rows(QStringLiteral("SELECT count(*) from tb_playrecord"));
    return rows && !rows->isEmpty() ? integer(rows->first()[0]) : 0;
}

bool AnthologyDelete::deletePlayRecordWithMaxCount(qint64 maxCount, qint64 totalCount)
{
    return database().execute(QStringLiteral("DELETE from tb_playrecord WHERE videoId IN"
                                             "(SELECT videoId FROM tb_playrecord ORDER BY timestamp LIMIT ?)"),
                              {std::max<qint64>(0, totalCount - maxCount)});        // below 0 would mean all
}

#include "moc_AnthologyDatabase.cpp"
