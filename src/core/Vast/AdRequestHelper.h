#pragma once
#include <QVariantMap>

// What every request for ads tells of viewer and device, read anew for each.
class AdRequestHelper
{
public:
    static QString baseURL();
    static QVariantMap version();
    // The place the ads are for. What is left out isn't sent.
    static QVariantMap ad(const QVariant &ad, const QVariant &pu, const QVariant &aid, const QVariant &allowad,
                          const QVariant &vipReport, const QVariant &init);
    // Both end before the first value that there is none of: servers know them so.
    static QVariantMap user();
    static QVariantMap device();
    static QString question(const QVariantMap &ad, const QVariantMap &user);       // all of them as the field "p"
    static QString readable(const QVariantMap &fields);                            // a query for reports, not escaped

    static QString openUDID();                          // 40 hexadecimal digits, the same for each installation
    static int hashUDID(const QString &openUDID = AdRequestHelper::openUDID());
    static int deviceType();                            // 33 for a tablet, 34 for a phone
    static QString deviceOS();
    static QString deviceResolution();                  // "375*667"
    static int deviceNet();                             // 0 on Wi-Fi, 1 otherwise, 2 without a network
    static int deviceOrientation();                     // 1 upright, 2 on its side
    static qint64 currentTime();
};
