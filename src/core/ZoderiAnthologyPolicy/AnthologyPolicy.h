#pragma once
#include "ServiceApi/ModuleConfig.h"
#include "ZoderiAnthologyPolicy/AnthologyDatabase.h"

// A question with two outcomes, each the id of a video or what a further question answers.
struct AnthologySubPolicy
{
    std::function<bool()> matchBlock;
    std::function<QString()> successBlock, failureBlock;
    QString excutePolicy() const;                       // "" without an outcome, and when something throws
};

// Which episode of a series a card opens: the one left unfinished, or else the one after the last one finished,
// where the series' category allows it; otherwise the one the card recommends. Made for one decision.
class AnthologyPolicy
{
public:
    using ApplyTypes = QList<std::shared_ptr<APApplyType>>;

    // The top-level categories it covers.
    static void saveRootIdConfig(const ApplyTypes &applyTypes);
    static const ApplyTypes &getRootIds();
    static bool enableRootIdPolicy(const QVariant &rootId);
    static bool enableApplyPolicyScope(qint64 scope, const QVariant &rootId);

    AnthologyPolicy(const PlayVideoInfo &willPlayVideoInfo, const PlayVideoInfo &localPlayVideoInfo);
    AnthologyPolicy(const AnthologyPolicy &) = delete;  // its questions refer to it
    QString excute() const { return policy.excutePolicy(); }

    const PlayVideoInfo willPlayVideoInfo;              // what the card recommends
    const PlayVideoInfo localPlayVideoInfo;             // what was played of the series
    qint64 policyType = 0;                              // of the series' category
    AnthologySubPolicy policy;                          // the first question

    AnthologySubPolicy createEnableRootIdPolicy();
    AnthologySubPolicy createHaveLocalPlayVideoInfoPolicy();
    AnthologySubPolicy createPlayCompletedPolicy();
    AnthologySubPolicy createPlayNextPolicy();
    AnthologySubPolicy createExistLocalNextAnthologyPolicy();
    AnthologySubPolicy createNewVideoListIsEmptyPolicy();
    AnthologySubPolicy createNewVideoListContainsNextAnthologyPolicy();
    AnthologySubPolicy createNewVideoListContainsNewerAnthologyPolicy();

private:
    QString recommended() const { return text(willPlayVideoInfo->videoId); }
};
