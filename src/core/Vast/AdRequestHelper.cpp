/*
 * Gathers what an ad server is asked with. `question` puts the maps for ad, user and device under
 * "m", "u" and "c" beside the version and writes them as JSON. The device and user maps are read
 * anew from the system and the account at each call.
 */
#include "Vast/AdRequestHelper.h"
#include "BaseKit/DeviceInfo.h"
#include "BaseKit/Value.h"
#include "NetworkModel/RIVONetworkManager.h"
#include "NetworkModel/TelephoneNetworkInfo.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "ServiceApi/UserInfoData.h"
#include "platform/Bundle.h"
#include "platform/Clock.h"
#include "platform/Surroundings.h"
#include <QCryptographicHash>
#include <QJsonDocument>
#include <QJsonObject>

using Entries = std::initializer_list<std::pair<const char *, QVariant>>;

// Stops at the first absent value and drops the entries after it, even those that are present. The
// order of the entries therefore matters.
static QVariantMap untilAbsent(const Entries &entries)
{
    QVariantMap map;
    for (const auto &[key, value] : entries) {
        if (!isPresent(value))
            break;
        map.insert(QString::fromLatin1(key), value);
    }
    return map;
}

// An absent value stays absent instead of becoming a number, so that untilAbsent can see it.
static QVariant asInteger(const QVariant &value) { return isPresent(value) ? integer(value) : QVariant(); }

QString AdRequestHelper::baseURL() { return text(Bundle::propertyList(QStringLiteral("ADConfig"))[QStringLiteral("baseUrl")]); }

QVariantMap AdRequestHelper::version() { return {{QStringLiteral("_v"), QStringLiteral("1.0")}}; }

QVariantMap AdRequestHelper::ad(const QVariant &ad, const QVariant &pu, const QVariant &aid, const QVariant &allowad,
                                const QVariant &vipReport, const QVariant &init)
{
    // Absent values are skipped one by one here, so a missing "pu" doesn't cost the fields after
    // it.
    QVariantMap map;
    for (const auto &[key, value] :
        Entries{{"p", ad}, {"pu", pu}, {"aid", aid}, {"allowad", allowad}, {"vip_report", vipReport}, {"init", init}})
        if (isPresent(value))
            map.insert(QString::fromLatin1(key), value);
    return map;
}

QVariantMap AdRequestHelper::user()
{
    const auto user = UserInfoAccesser::getUserInfo();
    // Without a uid the map ends after "id", and nickname and gender are left out, too.
    return untilAbsent({
        {"id", hashUDID()},
        {"acid", asInteger(user->uid)},
        {"nick", user->nickname},
        {"male", asInteger(user->gender)},
    });
}

QVariantMap AdRequestHelper::device()
{
    // An empty country code is turned into an absent value below, which also leaves out
    // "operator", the entry after it.
    const QString country = TelephoneNetworkInfo::getCountryCode();
    return untilAbsent({
        {"type", deviceType()},
        {"os", deviceOS()},
        {"version", Bundle::shortVersion()},
        {"brand", QStringLiteral("apple")},
        {"mn", DeviceInfo::getDeviceModel()},
        {"rs", deviceResolution()},
        {"net", deviceNet()},
        {"idfa", DeviceInfo::getDeviceIDFA()},
        {"openudid", openUDID()},
        {"lt", deviceOrientation()},
        {"ts", currentTime()},
        {"mcc", country.isEmpty() ? QVariant() : country},
        {"operator", TelephoneNetworkInfo::getMobileCode()},
    });
}

QString AdRequestHelper::openUDID()
{
    return QString::fromLatin1(QCryptographicHash::hash(Device::installationId().toUtf8(), QCryptographicHash::Sha1).toHex());
}

int AdRequestHelper::hashUDID(const QString &openUDID)
{
    // Unsigned, so that overflow wraps round by rule. "ab" gives 97 * 131 + 98 = 12805. Bytes are
    // taken as signed whatever the platform's char is, which keeps the number for a given text the
    // same everywhere.
    quint32 hash = 0;
    for (const char byte : openUDID.toUtf8())
        hash = hash * 131 + quint32(static_cast<signed char>(byte));
    // Clearing the top bit keeps the result from being negative as an int.
    return int(hash & 0x7fffffff);
}

int AdRequestHelper::deviceType() { return DeviceInfo::getDeviceModel() == u"iPad" ? 33 : 34; }
QString AdRequestHelper::deviceOS() { return QStringLiteral("ios ") + Device::systemVersionText(); }

QString AdRequestHelper::deviceResolution()
{
    const QSizeF size = Device::screenSize();
    // Fractions are cut off, not rounded: 375.5 becomes 375.
    return QStringLiteral("%1*%2").arg(int(size.width())).arg(int(size.height()));
}

int AdRequestHelper::deviceNet()
{
    const QString status = RIVONetworkManager::currentReachabilityStatus();
    // 0 is WIFI, 2 no network; every other status counts as 1.
    return status == u"WIFI" ? 0 : status == u"NONetwork" ? 2 : 1;
}

int AdRequestHelper::deviceOrientation()
{
    switch (Surroundings::phone().orientation()) {
    case Surroundings::Portrait:
    case Surroundings::PortraitUpsideDown: return 1;
    case Surroundings::LandscapeLeft:
    case Surroundings::LandscapeRight: return 2;
    }
    // Neither upright nor sideways.
    return 0;
}

qint64 AdRequestHelper::currentTime() { return qint64(Clock::now()); }

QString AdRequestHelper::question(const QVariantMap &ad, const QVariantMap &user)
{
    // The version's map is the base, so "_v" lies at the top level next to the three parts.
    QVariantMap p = version();
    p.insert(QStringLiteral("m"), ad);
    p.insert(QStringLiteral("u"), user);
    p.insert(QStringLiteral("c"), device());
    return QString::fromUtf8(QJsonDocument(QJsonObject::fromVariantMap(p)).toJson());
}

QString AdRequestHelper::readable(const QVariantMap &fields)
{
    // Only texts are listed, in the order of their keys, and nothing is escaped: a = "x", b = 3, c
    // = "y" give "a=x&c=y".
    QStringList pairs;
    for (const auto &[name, value] : fields.asKeyValueRange())
        if (value.typeId() == QMetaType::QString)
            pairs << name + u'=' + value.toString();
    return pairs.join(u'&');
}
