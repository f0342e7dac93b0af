#pragma once
#include "PlayerState/Holds.h"
#include "ServiceApi/Template.h"

// What the player pages, their controls and the panels over them share. Main thread.
class OrvoPlayerUtils
{
public:
    static OrvoPlayerUtils &shareInstance();

    bool isLockedByViewer = false;                      // the full screen
    bool isEnablePlay = false;                          // may play and rotate; not while a refusal is shown
    qint64 orientation = 0;
    bool isFormal = false;                              // the video being opened is a full episode
    bool refusedCPAlert = false;                        // the carrier's data pack was declined; stays so for this run

    // A page that may lie over the player holds it for as long.
    static Holds &players();
    static bool isPresentController() { return players().isHeldFor(Holds::PageOver); }

    // So does a panel with the way that the phone is turned.
    static Holds &turning();
    bool isRotateLock() const { return isLockedByViewer || turning().isHeld() || isPresentController(); }
    bool mayTurn() const { return isEnablePlay && !isRotateLock(); }

    // The video that a card really opens: its own, or another episode of its series. Notes `isFormal`, too.
    qint64 applyAnthologyPolicy(const TemplateData &card);
};
