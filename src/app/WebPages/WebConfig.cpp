#include "WebPages/WebConfig.h"
#include "WebPages/Engine/WebView.h"
#include "platform/Bundle.h"

static QVariant webSetting(const char *key) { return Bundle::propertyList("WebConfig").value(key); }

bool WebConfig::isServiceHost(const QUrl &address)
{
    const QString origin = WebView::originOf(address);
    const QStringList hosts = webSetting("serviceHosts").toStringList() << orderHost().toString();
    return !origin.isEmpty()
        && std::ranges::any_of(hosts, [&](const QString &host) { return WebView::originOf(QUrl(host)) == origin; });
}

bool WebConfig::isStoreHost(const QUrl &address)
{
    return !address.host().isEmpty() && address.host().compare(webSetting("storeHost").toString(), Qt::CaseInsensitive) == 0;
}

QUrl WebConfig::orderHost() { return QUrl(webSetting("orderHost").toString()); }
