/*
 * Takes at most one source from the live object and asks the dispatcher for its stream at each
 * load, under the name on the card and not the one in the live object.
 */
#pragma once
#include "OrvoPlayer/LivePlayerTrack.h"
#include "ServiceApi/Template.h"

// A television channel: its first source, dispatched anew for every load.
class TVPlayerVTrack : public LiveSourceTrack
{
public:
    TVPlayerVTrack(std::shared_ptr<const TemplateData> card, std::shared_ptr<const PhoneLiveUrlObject> live)
        : templateData(std::move(card))
    {
        // A null leaves the empty object of the base in place, so the next line can read it.
        if (live)
            m_liveObject = std::move(live);
        setSources(m_liveObject->videoSources.all().mid(0, 1));
    }
    const std::shared_ptr<const TemplateData> templateData;

    void getTruthUrl(UrlAnswer completion) override
    {
        ask(std::move(completion));
        dispatch(text(templateData->name));
    }
};
