/*
 * Counts an envelope's data and converts its three fields to a dictionary and back under the same
 * keys.
 */
#include "NetworkModel/JsonData.h"

qint64 JsonData::count() const
{
    const SafeArrayPtr array = record<YRSafeMutableArray>(data);
    // Both list forms are counted; other data gives 0.
    return array ? array->count() : data.typeId() == QMetaType::QVariantList ? data.toList().size() : 0;
}

QVariantMap JsonData::encoded() const
{
    return {{QStringLiteral("err_code"), err_code}, {QStringLiteral("err_msg"), err_msg}, {QStringLiteral("data"), data}};
}

void JsonData::decode(const QVariantMap &fields)
{
    // A missing key overwrites the old value with an invalid one.
    err_code = fields.value(QStringLiteral("err_code"));
    err_msg = fields.value(QStringLiteral("err_msg"));
    data = fields.value(QStringLiteral("data"));
}

