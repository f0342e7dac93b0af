#pragma once
#include <QList>
#include <QString>
#include <memory>

struct _xmlDoc;
struct _xmlNode;

// An element of a document, for as long as that lives. What isn't there reads as empty, so do its children.
class XmlElement
{
public:
    XmlElement(_xmlNode *node = nullptr) : m_node(node) {}
    explicit operator bool() const { return m_node; }
    QString name() const;                               // null for a comment or a text
    QString text() const;                               // all of it, its children's too; trimmed
    QString attribute(const char *name) const;          // null when there is none
    XmlElement firstNode() const;                       // of any kind; blank text between elements doesn't count
    XmlElement child(const char *name) const;           // the first of that name
    QList<XmlElement> children(const char *name) const;
private:
    _xmlNode *m_node;
};

// A document that a server sent. It can't make the reader fetch, declare or expand anything: one with a document type
// isn't read, nor is one that is larger than any of ours or nested 256 deep.
class XmlDocument
{
public:
    static constexpr qsizetype maximumSize = 4 * 1024 * 1024;
    static std::shared_ptr<const XmlDocument> documentWithData(const QByteArray &data, QString *error);    // or none
    XmlElement rootElement() const;
private:
    explicit XmlDocument(std::shared_ptr<_xmlDoc> document) : m_document(std::move(document)) {}
    const std::shared_ptr<_xmlDoc> m_document;
};
