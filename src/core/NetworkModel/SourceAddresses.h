#pragma once
#include <QStringList>
#include <QVariant>

// A video's source is a path below the addresses of several dispatchers, or a whole address.
QStringList sourceAddresses(const QVariant &domains, const QString &url);      // what to ask, in order; three at most
QString withQueryItem(const QString &address, const QString &name, const QString &value);      // as it is when there is no value
QString withFailedHosts(const QString &address, const QStringList &hosts);     // nodes that the dispatcher is not to name

// What serves the same film over IPv6, without a dispatcher.
QString applyIPv6From(const QString &address);
