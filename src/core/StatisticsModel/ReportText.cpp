#include "StatisticsModel/ReportText.h"
#include "BaseKit/Addresses.h"
#include "BaseKit/Value.h"
#include <QJsonDocument>
#include <cmath>

static bool fitsJson(const QVariant &value)
{
    switch (value.typeId()) {
    case QMetaType::UnknownType:
    case QMetaType::Nullptr:
    case QMetaType::Bool:
    case QMetaType::Int:
    case QMetaType::UInt:
    case QMetaType::LongLong:
    case QMetaType::ULongLong:
    case QMetaType::QString:
    case QMetaType::QStringList: return true;
    case QMetaType::Float:
    case QMetaType::Double: return std::isfinite(value.toDouble());
    case QMetaType::QVariantMap: {
        const QVariantMap map = value.toMap();
        return std::all_of(map.begin(), map.end(), fitsJson);
    }
    case QMetaType::QVariantList: {
        const QVariantList list = value.toList();
        return std::all_of(list.begin(), list.end(), fitsJson);
    }
    default: return false;
    }
}

QByteArray reportJson(const QVariant &report, bool indented)
{
    if (!fitsJson(report))
        return {};
    const auto format = indented ? QJsonDocument::Indented : QJsonDocument::Compact;
    return withoutTicket(QString::fromUtf8(QJsonDocument::fromVariant(report).toJson(format))).toUtf8();
}

QVariantMap reportTexts(const QVariant &parameters)
{
    QVariantMap texts = parameters.toMap();
    for (QVariant &value : texts)
        value = withoutTicket(text(value));
    return texts;
}
