#pragma once
#include <QByteArrayView>

struct _xmlDoc;

namespace Upnp {
// What can be read of a device's text, damaged or not; the caller frees it. None for one that would take seconds or
// gigabytes, as far less than a megabyte can: with a document type, or with elements, attributes or errors by the thousand.
_xmlDoc *readBoundedXml(QByteArrayView text);
}
