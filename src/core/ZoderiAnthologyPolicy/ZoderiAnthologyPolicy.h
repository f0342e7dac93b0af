#pragma once
#include "NetworkModel/ListedConfig.h"
#include "ZoderiAnthologyPolicy/AnthologyPolicy.h"

class ZoderiAnthologyConfig : public RIVOBaseModelConfigDelegate
{
    Q_GADGET
    RECORD(ZoderiAnthologyConfig, RIVOBaseModelConfigDelegate)
    VALUE(status)                                       // 1: on
    VALUE(sync)
    VALUE(record)                                       // 1: what is played is remembered
    VALUE(match)                                        // 1: cards open the episode chosen here
    VALUE(completeThreshold)                            // the part of an episode that counts as all of it
    MANY(APApplyType, applyTypes)
    VALUE(maxCount)                                     // episodes remembered
    VALUE(clearInterval)                                // days between two prunes, at least
public:
    static const std::shared_ptr<ZoderiAnthologyConfig> &sharedConfig() { return sharedConfigOf<ZoderiAnthologyConfig>(); }
};

// What the rest of the application asks of the choice of episodes. Main thread.
class ZoderiAnthologyPolicy
{
public:
    static ZoderiAnthologyPolicy &sharedModel();

    std::weak_ptr<ZoderiAnthologyConfig> config;
    void loadWithConfig(const RecordPtr &config);       // without categories, those loaded before stay
    void loadWithServerConfig(const APConfig &section); // whenever the service's configuration has one; prunes, too
    void unload() { config.reset(); }

    // The video to open; "" without a decision.
    QString queryVideoIdForCID(const QString &cid, const QString &rootId, const QVariant &recommendVideoIdList,
                               const QString &recommendVideoId) const;
    bool storeVideoPlayRecord(const PlayVideoInfoModel &play) const;   // only of the categories covered
    bool updateVideoPlayRecord(const PlayVideoInfoModel &play) const { return AnthologyStore::updatePlayVideoRecord(play); }
    PlayVideoInfo queryRecordByVideoId(const QString &videoId) const
    {
        return AnthologyQuery::queryLocalcCollectionInfoByCurrentPlayVideoId(videoId);
    }
    bool cleanPlayRecordWithMaxCount(const QVariant &maxCount, const QVariant &clearInterval) const;   // true when any went

    static bool enableRootIdPolicy(const QVariant &rootId) { return AnthologyPolicy::enableRootIdPolicy(rootId); }
    static bool enableApplyPolicyScope(qint64 scope, const QVariant &rootId)
    {
        return AnthologyPolicy::enableApplyPolicyScope(scope, rootId);
    }
};
