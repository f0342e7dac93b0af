#pragma once
#include "platform/Device.h"
#include <QRectF>
#include <cmath>

// Where players stand on the screen: at its top, 16 to 9, or all over it while the phone lies on its side.
inline QRectF portraitPlayerFrame()
{
    const double width = Device::screenSize().width();
    return {0, 0, width, std::ceil(width * 0.5625)};
}
inline QRectF fullScreenPlayerFrame() { return {QPointF(), Device::screenSize().transposed()}; }
