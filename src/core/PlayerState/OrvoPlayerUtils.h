#pragma once
#include "ServiceApi/Template.h"

// What the player pages, their controls and the panels over them share. Main thread.
class OrvoPlayerUtils
{
public:
    static OrvoPlayerUtils &shareInstance();

    bool isRotateLock = false;                          // players ignore how the phone is held
    bool isEnablePlay = false;                          // may play and rotate; not while a refusal is shown
    bool isPresentController = false;                   // a page lies over the player
    qint64 orientation = 0;
    bool isFormal = false;                              // the video being opened is a full episode
    bool refusedCPAlert = false;                        // the carrier's data pack was declined; stays so for this run

    // The video that a card really opens: its own, or another episode of its series. Notes `isFormal`, too.
    qint64 applyAnthologyPolicy(const TemplateData &card);
};
