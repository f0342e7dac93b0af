#include "NetworkModel/TelephoneNetworkInfo.h"
#include "platform/Surroundings.h"

static Surroundings::Carrier carrier()
{
    return Surroundings::phone().carrier().value_or(Surroundings::Carrier());
}

QString TelephoneNetworkInfo::getCarrierName() { return carrier().name; }
QString TelephoneNetworkInfo::getCountryCode() { return carrier().countryCode; }
QString TelephoneNetworkInfo::getISOContryCode() { return carrier().isoCountryCode; }

QString TelephoneNetworkInfo::getMobileCode()
{
    static const QHash<QString, QString> operators{
        {QStringLiteral("00"), QStringLiteral("00")}, {QStringLiteral("02"), QStringLiteral("00")},
        {QStringLiteral("07"), QStringLiteral("00")}, {QStringLiteral("01"), QStringLiteral("01")},
        {QStringLiteral("06"), QStringLiteral("01")}, {QStringLiteral("03"), QStringLiteral("02")},
        {QStringLiteral("05"), QStringLiteral("02")}};
    return operators.value(carrier().networkCode, QStringLiteral("-1"));
}
