#include "platform/UpnpXml.h"
#include <cstring>
#include <libxml/SAX2.h>
#include <libxml/parser.h>
#include <memory>

namespace {

struct DeviceXmlReading
{
    static constexpr int mostElementsAndErrors = 10'000, mostAttributes = 256;
    xmlParserCtxt *parser;
    QByteArrayView unread;
    int elementsAndErrors = 0;
    bool hasDocumentType = false;

    static DeviceXmlReading &of(void *parser) { return *static_cast<DeviceXmlReading *>(static_cast<xmlParserCtxt *>(parser)->_private); }
    bool isTooMuch() const                              // the parser keeps five entries for an attribute, two for a namespace
    {
        return hasDocumentType || elementsAndErrors > mostElementsAndErrors || parser->maxatts > 5 * mostAttributes || parser->nsNr > 2 * mostAttributes;
    }
    // The parser asks for a few kilobytes at a time, also in the middle of a tag.
    static int feed(void *data, char *buffer, int size)
    {
        auto &reading = *static_cast<DeviceXmlReading *>(data);
        if (reading.isTooMuch() || reading.unread.isEmpty())
            return 0;
        const qsizetype count = std::min<qsizetype>(size, reading.unread.size());
        std::memcpy(buffer, reading.unread.data(), size_t(count));
        reading.unread = reading.unread.sliced(count);
        return int(count);
    }
};

}

_xmlDoc *Upnp::readBoundedXml(QByteArrayView text)
{
    const std::unique_ptr<xmlParserCtxt, void (*)(xmlParserCtxt *)> parser(xmlNewParserCtxt(), xmlFreeParserCtxt);
    if (!parser || text.isEmpty())
        return nullptr;
    DeviceXmlReading reading{parser.get(), text};
    parser->_private = &reading;
    parser->sax->serror = [](void *context, auto *) { ++DeviceXmlReading::of(context).elementsAndErrors; };
    parser->sax->startElementNs = [](void *context, auto... element) {
        ++DeviceXmlReading::of(context).elementsAndErrors;
        xmlSAX2StartElementNs(context, element...);
    };
    parser->sax->internalSubset = [](void *context, auto...) {
        DeviceXmlReading::of(context).hasDocumentType = true;
        xmlStopParser(static_cast<xmlParserCtxt *>(context));
    };
    xmlDoc *document = xmlCtxtReadIO(parser.get(), DeviceXmlReading::feed, nullptr, &reading, nullptr, nullptr, XML_PARSE_RECOVER | XML_PARSE_NONET);
    if (!reading.isTooMuch())
        return document;
    xmlFreeDoc(document);
    return nullptr;
}
