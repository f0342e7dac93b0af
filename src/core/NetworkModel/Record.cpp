#include "NetworkModel/Record.h"

using RecordClassGetter = const RecordClass &(*)();
static QHash<QString, RecordClassGetter> &registry()
{
    static QHash<QString, RecordClassGetter> classes;
    return classes;
}

RecordRegistration::RecordRegistration(const char *name, RecordClassGetter recordClass, Archive::Maker make)
{
    registry().insert(QString::fromLatin1(name), recordClass);
    Archive::registerClass(name, make);
}

const RecordClass *RecordClass::named(const QString &name)
{
    const RecordClassGetter found = registry().value(name);
    return found ? &found() : nullptr;
}

RecordClass::RecordClass(const QMetaObject *meta, const RecordClass *base, RecordPtr (*make)(), RestObjectMapping::Table mapping)
    : meta(meta), base(base), make(make), restObjectMapping(mapping)
{
    for (int i = meta->propertyOffset(); i < meta->propertyCount(); ++i) {
        if (meta->property(i).metaType() != QMetaType::fromType<QVariant>())
            continue;                                   // a property, but no field of a record
        RecordField field{QString::fromLatin1(meta->property(i).name()), meta->property(i), {}};
        const int info = meta->indexOfClassInfo(meta->property(i).name());
        const QString type = info < 0 ? QString() : QString::fromLatin1(meta->classInfo(info).value());
        field.optional = type == QLatin1String("?");
        if (type == QLatin1String("[]"))
            field.kind = RecordField::List;
        else if (type.endsWith(QLatin1String("[]")))
            field.kind = RecordField::ManyRecords, field.type = type.chopped(2);
        else if (!type.isEmpty() && !field.optional)
            field.kind = RecordField::OneRecord, field.type = type;
        m_fields << field;
    }
    m_ownCount = m_fields.size();
    if (base)
        m_fields += base->fields();
    for (int i = m_fields.size() - 1; i >= 0; --i)      // the class's own wins over its base's
        m_rows.insert(m_fields[i].name, i);
}

QVariant DynamicCodingJsonData::value(const QString &field) const
{
    const int row = recordClass().indexOf(field);
    return row < 0 ? QVariant() : value(recordClass().fields()[row]);
}

bool DynamicCodingJsonData::setValue(const QString &field, const QVariant &value)
{
    const int row = recordClass().indexOf(field);
    if (row >= 0)
        setValue(recordClass().fields()[row], value);
    return row >= 0;
}

QStringList DynamicCodingJsonData::properties() const
{
    QStringList names;
    for (const RecordField &field : recordClass().fields())
        names << field.name;
    return names;
}

QVariantMap DynamicCodingJsonData::toDictionary() const
{
    QVariantMap present;
    for (const RecordField &field : recordClass().fields())
        if (const QVariant held = value(field); isPresent(held))
            present.insert(field.name, held);
    return present;
}

void DynamicCodingJsonData::decode(const QVariantMap &fields)
{
    for (const RecordField &field : recordClass().fields())
        setValue(field, fields.value(field.name));
}

QVariantMap shown(const DynamicCodingJsonData &record)
{
    QVariantMap all;
    for (const RecordField &field : record.recordClass().fields()) {
        const QVariant value = record.value(field);
        const bool isWrong = field.kind == RecordField::Value && (value.typeId() == QMetaType::QVariantMap || value.typeId() == QMetaType::QVariantList);
        all.insert(field.name, shown(isWrong ? QVariant() : value));
    }
    return all;
}

QVariant shown(const QVariant &value)
{
    if (!isPresent(value))
        return QString();
    if (const auto nested = record<DynamicCodingJsonData>(value))
        return shown(*nested);
    const SafeArrayPtr array = record<YRSafeMutableArray>(value);
    if (!array && value.typeId() != QMetaType::QVariantList)
        return value;
    QVariantList items;
    for (const QVariant &item : array ? array->copy() : value.toList())
        items << shown(item);
    return items;
}

