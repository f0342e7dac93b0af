/*
 * Prepares a report for sending, either as JSON bytes or as a flat map of texts. For JSON,
 * fitsJson first refuses the whole report if a single value in it can't be written; then
 * blankedReport makes a copy with the tickets blanked, and that copy is serialised. The caller's
 * own data isn't changed.
 */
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
    // JSON has no notation for infinity or NaN, so one such number at any depth makes the whole
    // report empty.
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

// Value by value: in the finished text, blanking could take a quotation mark or a `null` with it.
static QVariant blankedReport(const QVariant &value)
{
    switch (value.typeId()) {
    case QMetaType::QString: return withoutTicket(value.toString());
    case QMetaType::QStringList:
    case QMetaType::QVariantList: {
        QVariantList list = value.toList();
        std::ranges::transform(list, list.begin(), blankedReport);
        return list;
    }
    case QMetaType::QVariantMap: {
        QVariantMap map = value.toMap();
        // The key decides before the value is looked at, so under "Ticket" even a nested map
        // becomes an empty text.
        for (auto [key, item] : map.asKeyValueRange())
            item = key.compare(u"ticket", Qt::CaseInsensitive) == 0 ? QStringLiteral("") : blankedReport(item);
        return map;
    }
    default: return value;
    }
}

QByteArray reportJson(const QVariant &report, bool indented)
{
    if (!fitsJson(report))
        return {};
    const auto format = indented ? QJsonDocument::Indented : QJsonDocument::Compact;
    return QJsonDocument::fromVariant(blankedReport(report)).toJson(format);
}

QVariantMap reportTexts(const QVariant &parameters)
{
    // Parameters that can't be read as a map give an empty result.
    QVariantMap texts = parameters.toMap();
    for (QVariant &value : texts)
        value = withoutTicket(text(value));
    return texts;
}
