#include "Vast/XmlElement.h"
#include <libxml/parser.h>
#include <libxml/tree.h>

static QString taken(xmlChar *text)
{
    const std::unique_ptr<xmlChar, decltype(xmlFree)> owner(text, xmlFree);
    return QString::fromUtf8(reinterpret_cast<const char *>(text));
}

static const xmlChar *xml(const char *text) { return reinterpret_cast<const xmlChar *>(text); }

static bool isElement(const xmlNode *node, const char *name)
{
    return node->type == XML_ELEMENT_NODE && xmlStrEqual(node->name, xml(name));
}

QString XmlElement::name() const
{
    return m_node && m_node->type == XML_ELEMENT_NODE ? QString::fromUtf8(reinterpret_cast<const char *>(m_node->name))
                                                      : QString();
}

QString XmlElement::text() const { return m_node ? taken(xmlNodeGetContent(m_node)).trimmed() : QString(); }

QString XmlElement::attribute(const char *name) const
{
    return m_node && m_node->type == XML_ELEMENT_NODE ? taken(xmlGetNoNsProp(m_node, xml(name))) : QString();
}

XmlElement XmlElement::firstNode() const
{
    xmlNode *node = m_node ? m_node->children : nullptr;
    while (node && xmlIsBlankNode(node))
        node = node->next;
    return node;
}

XmlElement XmlElement::child(const char *name) const
{
    xmlNode *node = m_node ? m_node->children : nullptr;
    while (node && !isElement(node, name))
        node = node->next;
    return node;
}

QList<XmlElement> XmlElement::children(const char *name) const
{
    QList<XmlElement> found;
    for (xmlNode *node = m_node ? m_node->children : nullptr; node; node = node->next)
        if (isElement(node, name))
            found << node;
    return found;
}

std::shared_ptr<const XmlDocument> XmlDocument::documentWithData(const QByteArray &data, QString *error)
{
    if (data.isEmpty() || data.size() > maximumSize) {
        *error = QStringLiteral("%1 bytes").arg(data.size());
        return nullptr;
    }
    const std::unique_ptr<xmlParserCtxt, decltype(&xmlFreeParserCtxt)> context(xmlNewParserCtxt(), &xmlFreeParserCtxt);
    context->sax->internalSubset = [](void *reader, const xmlChar *, const xmlChar *, const xmlChar *) {
        const auto context = static_cast<xmlParserCtxt *>(reader);
        xmlStopParser(context);
        context->wellFormed = 0;
    };
    const std::shared_ptr<xmlDoc> document(
        xmlCtxtReadMemory(context.get(), data.constData(), int(data.size()), nullptr, nullptr,
                          XML_PARSE_NONET | XML_PARSE_NOERROR | XML_PARSE_NOWARNING),
        [](xmlDoc *document) { xmlFreeDoc(document); });
    if (document && xmlDocGetRootElement(document.get()))
        return std::shared_ptr<const XmlDocument>(new XmlDocument(document));
    const xmlError *what = xmlCtxtGetLastError(context.get());
    *error = what && what->message ? QString::fromUtf8(what->message).trimmed() : QStringLiteral("a document type isn't read");
    return nullptr;
}

XmlElement XmlDocument::rootElement() const { return xmlDocGetRootElement(m_document.get()); }
