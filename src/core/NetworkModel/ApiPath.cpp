/*
 * Looks up the service's calls in a bundled property list and joins a call's path to its own
 * server where it names one.
 */
#include "NetworkModel/ApiPath.h"
#include "platform/Bundle.h"
#include "platform/Log.h"
#include <QUrl>

static QString entry(const QString &key, const QString &name)
{
    // Read at the first lookup and kept for the rest of the run.
    static const QVariantMap table = Bundle::propertyList(QStringLiteral("ApiPath"));
    return table.value(key).toMap().value(name).toString();
}

static QString required(const QString &key, const QString &name)
{
    const QString found = entry(key, name);
    if (found.isEmpty())
        Log::console(QStringLiteral("%1 == nil, key = %2").arg(name, key));
    return found;
}

QString ApiPath::methodForKey(const QString &key) { return required(key, QStringLiteral("method")); }

QString ApiPath::domainForKey(const QString &key) { return entry(key, QStringLiteral("domain")); }

QString ApiPath::pathForKey(const QString &key) { return required(key, QStringLiteral("path")); }

QString ApiPath::absolutePathForKey(const QString &key)
{
    const QString path = pathForKey(key);
    const QString domain = domainForKey(key);
    // Without a domain the bare path is returned, so callers must expect a relative one.
    if (path.isEmpty() || domain.isEmpty())
        return path;
    const QUrl server(domain);
    // A leading slash replaces the domain's own path: /v1/ with list gives /v1/list, with /list
    // only /list.
    return server.isValid() ? server.resolved(QUrl(path)).toString(QUrl::FullyEncoded) : QString();
}
