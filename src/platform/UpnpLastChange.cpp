#include "platform/UpnpLastChange.h"
#include <QXmlStreamReader>

Upnp::Values Upnp::readLastChange(const QString &text)
{
    Values variables;
    if (text.contains(u"<!DOCTYPE"))                    // none has one, and entities can be made to swell
        return variables;
    if (text.count(u'=') > 4096)                        // the reader holds each attribute against all before it
        return variables;
    QXmlStreamReader xml(text);
    xml.setNamespaceProcessing(false);                  // renderers use prefixes that they never declared
    const auto name = [&] { return xml.qualifiedName().toString().section(u':', -1); };
    if (!xml.readNextStartElement())
        return variables;
    while (xml.readNextStartElement()) {
        if (name() != u"InstanceID" || xml.attributes().value(QLatin1String("val")).trimmed() != u"0") {
            xml.skipCurrentElement();
            continue;
        }
        while (xml.readNextStartElement()) {
            const QXmlStreamAttributes attributes = xml.attributes();
            const QStringView channel = attributes.value(QLatin1String("channel"));
            if (attributes.hasAttribute(QStringLiteral("val")) && (channel.isEmpty() || channel.compare(u"Master", Qt::CaseInsensitive) == 0))
                variables.emplaceBack(name(), attributes.value(QLatin1String("val")).toString());
            xml.skipCurrentElement();
        }
    }
    return variables;
}
