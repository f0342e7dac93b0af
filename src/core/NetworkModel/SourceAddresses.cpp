#include "NetworkModel/SourceAddresses.h"
#include "BaseKit/Value.h"
#include "platform/Bundle.h"
#include "platform/Device.h"
#include "platform/Url.h"
#include <QUrl>
#include <QUrlQuery>

QStringList sourceAddresses(const QVariant &domains, const QString &url)
{
    if (url.isEmpty())
        return {};
    QStringList addresses;
    if (!url.contains(QLatin1String("://"))) {
        for (const QVariant &domain : domains.toList()) {
            QString address = text(domain);
            while (address.endsWith(u'/'))
                address.chop(1);
            if (!address.isEmpty() && addresses.size() < 3)
                addresses << address + (url.startsWith(u'/') ? QString() : QStringLiteral("/")) + url;
        }
    }
    return addresses.isEmpty() ? QStringList{url} : addresses;
}

QString withQueryItem(const QString &address, const QString &name, const QString &value)
{
    return value.isEmpty() ? address : address + (address.contains(u'?') ? u'&' : u'?') + name + u'=' + value;
}

QString withFailedHosts(const QString &address, const QStringList &hosts)
{
    QStringList different = hosts;
    different.removeDuplicates();
    return withQueryItem(address, QStringLiteral("svrip"), different.join(u','));
}

QString applyIPv6From(const QString &address)
{
    QUrl url = urlFromText(address);
    QUrlQuery query(url);
    query.removeAllQueryItems(QStringLiteral("fmt"));
    query.addQueryItem(QStringLiteral("fmt"), QStringLiteral("4"));
    query.addQueryItem(QStringLiteral("osType"), QStringLiteral("iOS"));
    query.addQueryItem(QStringLiteral("appVersion"), Bundle::shortVersion());
    query.addQueryItem(QStringLiteral("osVersion"), Device::systemVersion());
    url.setQuery(query);
    return url.toString(QUrl::FullyEncoded);
}
