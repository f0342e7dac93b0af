/*
 * Sorts addresses by comparing them with the WebConfig property list, which is asked for at each
 * call. Service hosts are compared as whole origins, the store by host name alone.
 */
#include "WebPages/WebConfig.h"
#include "platform/Bundle.h"

static QVariant webSetting(const char *key) { return Bundle::propertyList("WebConfig").value(key); }

QString WebConfig::originOf(const QUrl &address)
{
    const bool isSecure = address.scheme() == QLatin1String("https");
    if (address.host().isEmpty() || (!isSecure && address.scheme() != QLatin1String("http")))
        return {};
    QUrl origin = address.adjusted(QUrl::RemoveUserInfo | QUrl::RemovePath | QUrl::RemoveQuery | QUrl::RemoveFragment);
    // A default port is dropped so that an origin with it equals one without: https loses 443, but
    // http with 443 keeps it.
    if (origin.port() == (isSecure ? 443 : 80))
        origin.setPort(-1);
    return origin.toString(QUrl::FullyEncoded);
}

bool WebConfig::isServiceHost(const QUrl &address)
{
    const QString origin = originOf(address);
    const QStringList hosts = webSetting("serviceHosts").toStringList() << orderHost().toString();
    // Without the first test, an address that has no origin would match a setting that has none
    // either.
    return !origin.isEmpty()
        && std::ranges::any_of(hosts, [&](const QString &host) { return originOf(QUrl(host)) == origin; });
}

bool WebConfig::isOtherApp(const QUrl &address)
{
    return webSetting("otherAppSchemes").toStringList().contains(address.scheme(), Qt::CaseInsensitive);
}

bool WebConfig::isStoreHost(const QUrl &address)
{
    return !address.host().isEmpty() && address.host().compare(webSetting("storeHost").toString(), Qt::CaseInsensitive) == 0;
}

QUrl WebConfig::orderHost() { return QUrl(webSetting("orderHost").toString()); }
