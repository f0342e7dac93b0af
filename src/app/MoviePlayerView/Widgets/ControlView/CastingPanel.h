#pragma once
#include "UIHelpper/Views/Shows.h"
#include <QtQml/qqmlregistration.h>
#include <functional>

// Lies over the picture while a renderer plays it.
class CastingPanel : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(CastingPanel, QString, dlnaTipsLabel)         // how far the cast is
    SHOWS(CastingPanel, bool, isRetryHidden, true)      // after a failure, a tap on the panel tries again
    SHOWS(CastingPanel, bool, isHidden, true)
public:
    using QObject::QObject;
    std::function<void()> stopDLNA, DLNABlankAreaAction, changeDLNADevice;
    Q_INVOKABLE void clickStop() { if (stopDLNA) stopDLNA(); }
    Q_INVOKABLE void clickBlankArea() { if (DLNABlankAreaAction) DLNABlankAreaAction(); }
    Q_INVOKABLE void clickChangeDevice() { if (changeDLNADevice) changeDLNADevice(); }
};
