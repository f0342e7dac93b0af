#pragma once
#include <QString>

// The carrier of the SIM card; empty without one.
class TelephoneNetworkInfo
{
public:
    static QString getCarrierName();
    static QString getCountryCode();
    static QString getISOContryCode();
    static QString getMobileCode();                     // "00", "01", "02" for the three operators, else "-1"
};
