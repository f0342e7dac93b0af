#pragma once
#include "UIHelpper/Views/Shows.h"
#include <QtQml/qqmlregistration.h>

// On or off, by a tap. It comes in two looks.
class BarrageSwitch : public QObject
{
    Q_OBJECT
    QML_ANONYMOUS
    SHOWS(BarrageSwitch, bool, isAnimated)
    SHOWS(BarrageSwitch, bool, isOn)
public:
    using QObject::QObject;
    void setOn(bool on, bool animated = false)
    {
        isAnimated = animated;
        isOn = on;
    }
    Q_INVOKABLE void click()
    {
        setOn(!isOn, true);
        emit clicked();
    }
signals:
    void clicked();
};

class BarrageSwitcher : public BarrageSwitch            // "弹", 45 by 22
{
    Q_OBJECT
    QML_ELEMENT
public:
    using BarrageSwitch::BarrageSwitch;
};

class SpeakSwitch : public BarrageSwitch                // a megaphone, 56 by 30
{
    Q_OBJECT
    QML_ELEMENT
public:
    using BarrageSwitch::BarrageSwitch;
};
