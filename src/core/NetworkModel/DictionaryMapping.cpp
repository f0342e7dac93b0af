/*
 * Builds records from dictionaries and turns records back into plain maps and lists. On the way
 * in, made walks the fields of a class and mapped picks the treatment by kind, going back to made
 * through nested for inner records. All levels share one Mapper, so an error deep inside ends the
 * whole mapping with null.
 */
#include "NetworkModel/DictionaryMapping.h"

namespace {
struct Mapper
{
    Error error;

    // Keeps the first error only, as later ones may just follow from it. The invalid value
    // returned lets callers fail and return in one line.
    QVariant fail(MappingError code, const QString &what)
    {
        if (!error)
            error = {mappingErrorDomain, code, what, {}};
        return {};
    }

    QVariant nested(const QString &type, const QVariant &value, const QString &where)
    {
        // An unknown class name is reported as a wrong type too.
        const RecordClass *recordClass = RecordClass::named(type);
        if (!recordClass || value.typeId() != QMetaType::QVariantMap)
            return fail(MappingWrongType, QStringLiteral("%1 is not a dictionary.").arg(where));
        return objectOf(made(*recordClass, value.toMap(), where + u'.'));
    }

    QVariant mapped(const RecordField &field, const QVariant &value, const QString &where)
    {
        if (field.kind == RecordField::OneRecord)
            return nested(field.type, value, where);
        // Plain values are stored as they come, with no check of their type.
        if (field.kind != RecordField::ManyRecords)
            return value;
        if (value.typeId() != QMetaType::QVariantList)
            return fail(MappingWrongType, QStringLiteral("%1 is not a list.").arg(where));
        // Items carry no index in messages: a missing id in one of the items is reported as
        // items.id. The loop goes on after a bad item, but made then discards the list with its
        // record.
        auto items = std::make_shared<YRSafeMutableArray>();
        for (const QVariant &item : value.toList())
            items->addObject(nested(field.type, item, where));
        return objectOf(items);
    }

    RecordPtr made(const RecordClass &recordClass, const QVariantMap &dictionary, const QString &path)
    {
        RecordPtr record = recordClass.make();
        for (const RecordField &field : recordClass.fields()) {
            const QVariant value = dictionary.value(field.name);
            if (isPresent(value))
                record->setValue(field, mapped(field, value, path + field.name));
            else if (!field.optional)
                fail(MappingKeyMissing, QStringLiteral("The required key %1 is missing.").arg(path + field.name));
            if (error)
                return nullptr;
        }
        return record;
    }
};
}

RecordPtr recordFromDictionary(const RecordClass &recordClass, const QVariantMap &dictionary, Error *error)
{
    Mapper mapper;
    const RecordPtr record = mapper.made(recordClass, dictionary, {});
    // Written after a success as well, which clears an error left from before.
    if (error)
        *error = mapper.error;
    return record;
}

// Goes down through records and arrays until only plain values are left; a list that is already
// plain passes unchanged.
static QVariant plain(const QVariant &value)
{
    if (const auto nested = record<DynamicCodingJsonData>(value))
        return dictionaryFromRecord(*nested);
    const SafeArrayPtr array = record<YRSafeMutableArray>(value);
    if (!array)
        return value;
    QVariantList items;
    for (const QVariant &item : array->copy())
        items << plain(item);
    return items;
}

QVariantMap dictionaryFromRecord(const DynamicCodingJsonData &record)
{
    QVariantMap present = record.toDictionary();
    for (QVariant &value : present)
        value = plain(value);
    return present;
}
