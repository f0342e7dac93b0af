/*
 * Connects the configuration, the choice of episodes and the stored plays. Loading hands the
 * categories to AnthologyPolicy, whose shared list then decides which plays are stored and which
 * cards get an episode chosen from the records. Until categories are loaded, storing is refused
 * and a query gives the recommended id. Server configuration is copied into the shared config
 * first, then loaded, then used for pruning, whose last time is kept in the user defaults.
 */
#include "ZoderiAnthologyPolicy/ZoderiAnthologyPolicy.h"
#include "platform/Clock.h"
#include "platform/UserDefaults.h"

ZoderiAnthologyPolicy &ZoderiAnthologyPolicy::sharedModel()
{
    static ZoderiAnthologyPolicy model;
    return model;
}

void ZoderiAnthologyPolicy::loadWithConfig(const RecordPtr &given)
{
    const auto loaded = configFor<ZoderiAnthologyConfig>(given, "-[ZoderiAnthologyPolicy loadWithConfig:]");
    config = loaded;
    if (const auto applyTypes = loaded ? loaded->applyTypes.all() : AnthologyPolicy::ApplyTypes(); !applyTypes.isEmpty())
        AnthologyPolicy::saveRootIdConfig(applyTypes);
}

void ZoderiAnthologyPolicy::loadWithServerConfig(const APConfig &section)
{
    // A switch that the section leaves out is stored as 0, so a value from an earlier section
    // doesn't linger.
    const auto orOff = [](const QVariant &given) { return isPresent(given) ? given : QVariant(0); };
    const auto &shared = ZoderiAnthologyConfig::sharedConfig();
    shared->status = section.status;
    shared->sync = orOff(section.switcher->sync);
    shared->record = orOff(section.switcher->record);
    shared->match = orOff(section.switcher->match);
    shared->completeThreshold = section.completeThreshold;
    shared->applyTypes = section.applyTypes;
    shared->maxCount = section.maxCount;
    shared->clearInterval = section.clearInterval;
    loadWithConfig(shared);
    cleanPlayRecordWithMaxCount(section.maxCount, section.clearInterval);
}

QString ZoderiAnthologyPolicy::queryVideoIdForCID(const QString &cid, const QString &rootId, const QVariant &recommendVideoIdList,
                                                  const QString &recommendVideoId) const
{
    const auto card = std::make_shared<PlayVideoInfoModel>();
    card->videoId = recommendVideoId;
    card->cid = cid;
    card->rootId = rootId;
    card->updateVideoList = recommendVideoIdList;
    // The policy's questions point back to it, so it must live until excute() returns; as a
    // temporary it lasts to the end of this statement.
    return AnthologyPolicy(card, AnthologyQuery::queryLocalPlayVideoInfoByCurrentPlayCid(cid)).excute();
}

bool ZoderiAnthologyPolicy::storeVideoPlayRecord(const PlayVideoInfoModel &play) const
{
    if (!enableRootIdPolicy(play.rootId))
        return false;
    // Storing fails for an episode that has a row, so the lookup decides between a new row and an
    // update.
    return AnthologyQuery::queryLocalPlayRecordByVideoId(text(play.videoId)) ? AnthologyStore::updatePlayVideoRecord(play)
                                                                             : AnthologyStore::storePlayVideoRecord(play);
}

bool ZoderiAnthologyPolicy::cleanPlayRecordWithMaxCount(const QVariant &maxCount, const QVariant &clearInterval) const
{
    const QString latestClear = QStringLiteral("latestClearAnthology");
    const double now = Clock::now();
    bool isNumber = false;                              // anything else would read as 0, and all episodes would go
    if (maxCount.toDouble(&isNumber) < 0 || !isNumber || !isPresent(clearInterval)
        || now - number(UserDefaults::value(latestClear)) < double(integer(clearInterval)) * 86400)
        return false;
    UserDefaults::set(latestClear, now);                // also when there is nothing to delete
    UserDefaults::synchronize();
    const qint64 count = AnthologyQuery::queryPlayRecordCount();
    // With a limit of 1000, a count of 1200 prunes and a count of exactly 1000 doesn't.
    return integer(maxCount) < count && AnthologyDelete::deletePlayRecordWithMaxCount(integer(maxCount), count);
}

#include "moc_ZoderiAnthologyPolicy.cpp"
