#pragma once
#include "GLibTypes.h"
#include "platform/UpnpKit.h"

// What devices say of themselves and of their media, as plain values.

Owned<GUPnPResourceFactory> factoryOfFirstVersions(const QStringList &serviceKinds);   // their actions name version 1
QString kindOf(GUPnPServiceInfo *service);
bool hasSafeAddresses(GUPnPServiceInfo *service);

Upnp::Device describe(GUPnPDeviceInfo *device);         // without its services
Upnp::Service describe(const QString &kind, GUPnPServiceIntrospection *introspection);
Upnp::Values variablesOf(xmlDoc *event);
QList<Upnp::MediaObject> mediaObjectsOf(const QString &didl);
