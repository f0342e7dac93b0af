#pragma once
#include "platform/Device.h"

class DeviceInfo
{
public:
    static QString getDeviceModel() { return Device::model(); }        // "iPhone"
    static QString getDeviceType() { return Device::machine(); }       // "iPhone8,1"
    static QString getDeviceIDFA() { return Device::advertisingId(); } // upper-case UUID
};
