#include "platform/Bundle.h"
#include "platform/Archive.h"
#include "platform/Log.h"
#include <QCoreApplication>
#include <QDateTime>
#include <QFile>
#include <QFileInfo>
#include <QJsonDocument>
#include <QXmlStreamReader>
#include <mutex>

namespace {
std::mutex bundleLock;
QString bundleFolder;
QUrl base;
std::optional<QVariantMap> information;

constexpr int deepestList = 64;

QVariant readValue(QXmlStreamReader &xml, int depth)
{
    const QString type = xml.name().toString();
    if (depth > deepestList)
        xml.raiseError(QStringLiteral("nested too deeply"));
    if (type == QLatin1String("dict")) {
        QVariantMap map;
        while (xml.readNextStartElement()) {
            if (xml.name() != QLatin1String("key"))
                xml.raiseError(QStringLiteral("a key was expected"));
            const QString key = xml.readElementText();
            if (xml.readNextStartElement())
                map.insert(key, readValue(xml, depth + 1));
            else
                xml.raiseError(QStringLiteral("%1 has no value").arg(key));
        }
        return map;
    }
    if (type == QLatin1String("array")) {
        QVariantList list;
        while (xml.readNextStartElement())
            list << readValue(xml, depth + 1);
        return list;
    }
    const QString text = xml.readElementText();
    bool ok = true;
    QVariant value;
    if (type == QLatin1String("string"))
        value = text;
    else if (type == QLatin1String("integer"))
        value = text.trimmed().toLongLong(&ok);
    else if (type == QLatin1String("real"))
        value = text.trimmed().toDouble(&ok);
    else if (type == QLatin1String("true") || type == QLatin1String("false"))
        value = type == QLatin1String("true");
    else if (type == QLatin1String("date"))
        value = QDateTime::fromString(text.trimmed(), Qt::ISODate);
    else if (type == QLatin1String("data"))
        value = QByteArray::fromBase64(text.toLatin1());
    else
        ok = false;
    if (!ok)
        xml.raiseError(QStringLiteral("\"%1\" is no %2").arg(text, type));
    return value;
}

void writeValue(QXmlStreamWriter &xml, const QVariant &value)
{
    switch (value.typeId()) {
    case QMetaType::QVariantMap: {
        xml.writeStartElement(QStringLiteral("dict"));
        const QVariantMap map = value.toMap();
        for (auto [key, item] : map.asKeyValueRange()) {
            if (!item.isValid())
                continue;                               // property lists know no null
            xml.writeTextElement(QStringLiteral("key"), key);
            writeValue(xml, item);
        }
        return xml.writeEndElement();
    }
    case QMetaType::QStringList:
    case QMetaType::QVariantList:
        xml.writeStartElement(QStringLiteral("array"));
        for (const QVariant &item : value.toList())
            writeValue(xml, item);
        return xml.writeEndElement();
    case QMetaType::Bool: return xml.writeEmptyElement(value.toBool() ? QStringLiteral("true") : QStringLiteral("false"));
    case QMetaType::Int:
    case QMetaType::UInt:
    case QMetaType::LongLong: return xml.writeTextElement(QStringLiteral("integer"), value.toString());
    case QMetaType::Float:
    case QMetaType::Double: return xml.writeTextElement(QStringLiteral("real"), value.toString());
    case QMetaType::QDateTime:
        return xml.writeTextElement(QStringLiteral("date"), value.toDateTime().toUTC().toString(Qt::ISODate));
    case QMetaType::QByteArray:
        return xml.writeTextElement(QStringLiteral("data"), QString::fromLatin1(value.toByteArray().toBase64()));
    default: return xml.writeTextElement(QStringLiteral("string"), value.toString());
    }
}

// The text is changed, not parsed: addresses may hold "%@" and other marks that are filled in later.
QVariant rebased(const QVariant &value, const QString &origin)
{
    if (value.typeId() == QMetaType::QVariantMap) {
        QVariantMap map = value.toMap();
        for (QVariant &item : map)
            item = rebased(item, origin);
        return map;
    }
    if (value.typeId() == QMetaType::QVariantList) {
        QVariantList list = value.toList();
        for (QVariant &item : list)
            item = rebased(item, origin);
        return list;
    }
    const QString text = value.toString();
    if (value.typeId() != QMetaType::QString
        || !(text.startsWith(QLatin1String("http://")) || text.startsWith(QLatin1String("https://"))))
        return value;
    qsizetype end = text.indexOf(QLatin1String("://")) + 3;
    while (end < text.size() && !QStringView(u"/?#").contains(text[end]))
        ++end;
    return origin + text.mid(end);
}
}

QString Bundle::path()
{
    std::lock_guard guard(bundleLock);
    return bundleFolder.isEmpty() ? QCoreApplication::applicationDirPath() + QStringLiteral("/Resources") : bundleFolder;
}

void Bundle::setPath(const QString &path)
{
    std::lock_guard guard(bundleLock);
    bundleFolder = path;
    information.reset();
}

QString Bundle::pathForResource(const QString &name, const QString &type)
{
    const QString file = path() + QLatin1Char('/') + name + (type.isEmpty() ? QString() : QLatin1Char('.') + type);
    return QFileInfo::exists(file) ? file : QString();
}

static QVariant readWholeList(QXmlStreamReader &xml)
{
    QVariant content;
    if (xml.readNextStartElement() && xml.name() == QLatin1String("plist") && xml.readNextStartElement())
        content = readValue(xml, 0);
    while (!xml.atEnd())
        xml.readNext();
    return xml.hasError() ? QVariant() : content;
}

QVariant Bundle::propertyListFromData(const QByteArray &data)
{
    QXmlStreamReader xml(data);
    return readWholeList(xml);
}

QVariantMap Bundle::readPropertyList(const QString &path)
{
    QFile file(path);
    if (path.isEmpty() || !file.open(QIODevice::ReadOnly))
        return {};
    QXmlStreamReader xml(&file);
    const QVariant content = readWholeList(xml);
    if (content.typeId() == QMetaType::QVariantMap)
        return content.toMap();
    Log::console(QStringLiteral("%1 is no property list and is left out: %2 (line %3)")
                     .arg(path, xml.hasError() ? xml.errorString() : QStringLiteral("no dictionary"))
                     .arg(xml.lineNumber()));
    return {};
}

static QVariant atService(const QVariant &content)
{
    const QUrl service = Bundle::service();
    if (service.isEmpty())
        return content;
    const auto origin = QUrl::RemoveUserInfo | QUrl::RemovePath | QUrl::RemoveQuery | QUrl::RemoveFragment;
    return rebased(content, service.toString(origin));
}

QVariantMap Bundle::propertyList(const QString &name)
{
    return atService(readPropertyList(pathForResource(name, QStringLiteral("plist")))).toMap();
}

QByteArray Bundle::propertyListData(const QVariant &content)
{
    QByteArray written;
    QXmlStreamWriter xml(&written);
    xml.setAutoFormatting(true);
    xml.writeStartDocument();
    xml.writeStartElement(QStringLiteral("plist"));
    xml.writeAttribute(QStringLiteral("version"), QStringLiteral("1.0"));
    writeValue(xml, content);
    xml.writeEndDocument();
    return xml.hasError() ? QByteArray() : written;
}

bool Bundle::writePropertyList(const QString &path, const QVariantMap &content)
{
    const QByteArray written = propertyListData(content);
    return !written.isEmpty() && Archive::writeFile(path, written);
}

QVariant Bundle::json(const QString &name)
{
    const QString path = pathForResource(name, QStringLiteral("json"));
    QFile file(path);
    if (path.isEmpty() || !file.open(QIODevice::ReadOnly))
        return {};
    QJsonParseError error;
    const QJsonDocument document = QJsonDocument::fromJson(file.readAll(), &error);
    if (error.error == QJsonParseError::NoError)
        return atService(document.toVariant());
    Log::console(QStringLiteral("%1 is no JSON and is left out: %2").arg(path, error.errorString()));
    return {};
}

QString Bundle::shortVersion() { return info(QStringLiteral("CFBundleShortVersionString")).toString(); }
QString Bundle::version() { return info(QStringLiteral("CFBundleVersion")).toString(); }

QVariant Bundle::info(const QString &key)
{
    {
        std::lock_guard guard(bundleLock);
        if (information)
            return information->value(key);
    }
    const QVariantMap read = readPropertyList(pathForResource(QStringLiteral("Info"), QStringLiteral("plist")));
    std::lock_guard guard(bundleLock);
    information = read;
    return read.value(key);
}

void Bundle::setService(const QUrl &other)
{
    std::lock_guard guard(bundleLock);
    base = other;
}

QUrl Bundle::service()
{
    std::lock_guard guard(bundleLock);
    return base;
}
