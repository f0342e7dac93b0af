#pragma once
#include "UIHelpper/Views/Shows.h"
#include <QtQml/qqmlregistration.h>

// The minute that passes before another code may be asked for: 60 down to 0, each for a second.
class CodeCountdown : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(CodeCountdown, int, countDown)
    SHOWS(CodeCountdown, bool, isCountDown)
public:
    using QObject::QObject;
    void start();
    void stop() { countDown = 0; }                      // it ends at the next tick
signals:
    void ended();
private:
    void waitASecond();
};
