#include "NetworkModel/SourceAddresses.h"
#include "BaseKit/Value.h"
#include "platform/Bundle.h"
#include "platform/Device.h"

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

// By its text, which may be signed.
QString applyIPv6From(const QString &address)
{
    QStringList items = address.section(u'?', 1).split(u'&', Qt::SkipEmptyParts);
    items.removeIf([](const QString &item) { return item.section(u'=', 0, 0) == u"fmt"; });
    items << QStringLiteral("fmt=4") << QStringLiteral("osType=iOS") << QStringLiteral("appVersion=") + Bundle::shortVersion()
          << QStringLiteral("osVersion=") + Device::systemVersion();
    return address.section(u'?', 0, 0) + u'?' + items.join(u'&');
}
