#include "PlayerState/OrvoPlayerUtils.h"
#include "ZoderiAnthologyPolicy/ZoderiAnthologyPolicy.h"

OrvoPlayerUtils &OrvoPlayerUtils::shareInstance()
{
    static OrvoPlayerUtils shared;
    return shared;
}

Holds &OrvoPlayerUtils::players()
{
    static Holds shared("players");
    return shared;
}

Holds &OrvoPlayerUtils::turning()
{
    static Holds shared("turning");
    return shared;
}

qint64 OrvoPlayerUtils::applyAnthologyPolicy(const TemplateData &card)
{
    isFormal = flag(card.isFormal);
    const auto &config = ZoderiAnthologyConfig::sharedConfig();
    if (!isFormal || integer(config->status) != 1 || integer(config->match) != 1)
        return integer(card.videoId);
    const qint64 chosen = integer(ZoderiAnthologyPolicy::sharedModel().queryVideoIdForCID(text(card.cid), text(card.rootId),
                                                                                          card.updateList, text(card.videoId)));
    return chosen ? chosen : integer(card.videoId);
}
