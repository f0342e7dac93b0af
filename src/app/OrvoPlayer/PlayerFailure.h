#pragma once
#include <QString>

// Why a player failed, in the services' numbers.
namespace PlayerFailure {

enum Code {
    NoStream = 903,                                     // no address, or it can't be read
    NoPlayer = 905,
    NoFilm = 906,                                       // what it opened can't be played
    BrokeOff = 907                                      // before its end
};
inline bool isUnplayable(int code) { return code == NoStream || code == NoFilm; }

// Of the failure record.
inline QString recordNumber(int code, bool isDownload = false)
{
    if (isUnplayable(code))
        return isDownload ? QStringLiteral("20.200001") : QStringLiteral("20.100005");
    if (code == BrokeOff)
        return isDownload ? QStringLiteral("20.200002") : QStringLiteral("20.100006");
    return QStringLiteral("20.100020");
}

}
