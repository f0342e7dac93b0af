#pragma once
#include "OrvoPlayer/KXVideoQueuePlayerViewTemple.h"

// Where ads play, over the film. Whoever manages the ads shows and hides it.
class KXADView : public KXVideoQueuePlayerViewTemple
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(KXADView, bool, isHidden, true)
    SHOWS(KXADView, bool, isFullScreen)
public:
    using KXVideoQueuePlayerViewTemple::KXVideoQueuePlayerViewTemple;
    void setFullScreen(bool full) { isFullScreen = full; }
};
