#pragma once
#include "UIHelpper/Views/Shows.h"
#include <QtQml/qqmlregistration.h>
#include <functional>

// The play position as a slider, over a thin bar that shows how much is buffered.
class YDSlider : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(YDSlider, double, value)                      // 0 to 1
    SHOWS(YDSlider, double, middleValue)                // buffered, 0 to 1
public:
    using QObject::QObject;
    enum Event { ValueChanged, TouchUp, TouchCancelled };
    std::function<void(int event, YDSlider *)> ydBlock;

    Q_INVOKABLE void onSliderValueChanged(double newValue)
    {
        value = newValue;
        tell(ValueChanged);
    }
    Q_INVOKABLE void onSliderTouchUp() { tell(TouchUp); }
    Q_INVOKABLE void onSliderTouchCancelled() { tell(TouchCancelled); }

private:
    void tell(Event event)
    {
        if (ydBlock)
            ydBlock(event, this);
    }
};
