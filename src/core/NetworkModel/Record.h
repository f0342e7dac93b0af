#pragma once
#include "BaseKit/Value.h"
#include "BaseKit/YRSafeMutableArray.h"
#include "NetworkModel/RestObjectMapping.h"
#include <QMetaProperty>

// Records: what the service answers, what is stored and what is reported.
//
//     class UserInfoData : public PhoneRestAutoMappingObject
//     {
//         Q_GADGET
//         RECORD(UserInfoData, PhoneRestAutoMappingObject)
//         VALUE(uid)
//         VALUE(nickname)
//         ONE(VipInfo, vipInfo)
//     };
//
// One line per field. Mapping from JSON, archiving, `toDictionary`, reports and what the looks are shown
// all read these declarations. Their names, of classes and fields, are stored data: with another one, what viewers have is lost.

struct RecordField
{
    QString name;
    QMetaProperty property;
    QString type;                                       // the record class of ONE and MANY
    enum Kind { Value, OneRecord, ManyRecords, List } kind = Value;
    bool optional = false;                              // a configuration may lack it
};

struct RecordClass
{
    const QMetaObject *const meta;
    const RecordClass *const base;                      // none when the base declares nothing
    RecordPtr (*const make)();
    const RestObjectMapping::Table restObjectMapping;

    RecordClass(const QMetaObject *meta, const RecordClass *base, RecordPtr (*make)(), RestObjectMapping::Table mapping);
    QString name() const { return QString::fromLatin1(meta->className()); }
    qsizetype ownCount() const { return m_ownCount; }
    const QList<RecordField> &fields() const { return m_fields; }      // the class's own first, then its base's
    int indexOf(const QString &field) const { return m_rows.value(field, -1); }
    bool isKindOf(const RecordClass &other) const { return this == &other || (base && base->isKindOf(other)); }

    static const RecordClass *named(const QString &name);              // any declared class, or null

private:
    QList<RecordField> m_fields;
    QHash<QString, int> m_rows;
    qsizetype m_ownCount = 0;
};

struct RecordRegistration
{
    RecordRegistration(const char *name, const RecordClass &(*recordClass)(), Archive::Maker make);
};

class DynamicCodingJsonData : public Archivable, public std::enable_shared_from_this<DynamicCodingJsonData>
{
    Q_GADGET
public:
    virtual const RecordClass &recordClass() const = 0;
    virtual bool isValid() const { return false; }
    virtual QString key() const { return {}; }          // tells it from the others in a paged list; an envelope's is its class

    QVariant value(const RecordField &field) const { return field.property.readOnGadget(this); }
    void setValue(const RecordField &field, const QVariant &value)
    {
        // What QMetaProperty does in the end, without its way there: replies have tens of thousands of fields.
        void *arguments[] = {const_cast<QVariant *>(&value)};
        field.property.enclosingMetaObject()->d.static_metacall(reinterpret_cast<QObject *>(this), QMetaObject::WriteProperty,
                                                                field.property.relativePropertyIndex(), arguments);
    }
    QVariant value(const QString &field) const;
    bool setValue(const QString &field, const QVariant &value);        // false when there is no such field
    QStringList properties() const;
    QVariantMap toDictionary() const;                   // without absent values

    QByteArray archiveName() const override { return recordClass().meta->className(); }
    QVariantMap encoded() const override { return toDictionary(); }
    void decode(const QVariantMap &fields) override;
};

// Objects travel in a QVariant as an ArchivablePtr.
template<class T>
std::shared_ptr<T> record(const QVariant &object)
{
    if (object.metaType() != QMetaType::fromType<ArchivablePtr>())
        return nullptr;
    return std::dynamic_pointer_cast<T>(*static_cast<const ArchivablePtr *>(object.constData()));
}
template<class T>
QVariant objectOf(const std::shared_ptr<T> &record) { return record ? QVariant::fromValue(ArchivablePtr(record)) : QVariant(); }

// Every declared field for the looks, nested records too; absent values, and lists or dictionaries in a value's place, as "".
QVariantMap shown(const DynamicCodingJsonData &record);
QVariant shown(const QVariant &value);

// A field that holds a record. An absent one reads like an empty one.
template<class R>
class One : public QVariant
{
public:
    One() = default;
    One(const QVariant &value) : QVariant(value) {}
    One(const std::shared_ptr<R> &value) : QVariant(objectOf(value)) {}
    std::shared_ptr<R> get() const { return record<R>(*this); }
    explicit operator bool() const { return bool(get()); }
    std::shared_ptr<const R> operator->() const
    {
        static const std::shared_ptr<const R> none = std::make_shared<R>();
        const std::shared_ptr<const R> held = get();
        return held ? held : none;
    }
};

// The records in a list, locked or as delivered.
template<class R>
QList<std::shared_ptr<R>> records(const QVariant &list)
{
    QList<std::shared_ptr<R>> found;
    const SafeArrayPtr held = record<YRSafeMutableArray>(list);
    for (const QVariant &object : held ? held->copy() : list.toList())
        if (auto item = record<R>(object))
            found << item;
    return found;
}

// A field that holds a list of records.
template<class R>
class Many : public QVariant
{
public:
    Many() = default;
    Many(const QVariant &value) : QVariant(value) {}
    Many(const QList<std::shared_ptr<R>> &items)
    {
        auto list = std::make_shared<YRSafeMutableArray>();
        for (const auto &item : items)
            list->addObject(objectOf(item));
        QVariant::operator=(objectOf(list));
    }
    SafeArrayPtr array() const { return record<YRSafeMutableArray>(*this); }
    QList<std::shared_ptr<R>> all() const { return records<R>(*this); }
    qint64 count() const { const SafeArrayPtr held = array(); return held ? held->count() : toList().size(); }
};

// A class that derives its mapping from its declarations; these hooks steer the derivation.
class RestAutoMappingObject : public DynamicCodingJsonData
{
    Q_GADGET
public:
    static constexpr bool subclassesExtendMapping = false;
    static QString classPrefix() { return {}; }
    static bool trimId() { return false; }
    static QString manyPostfix() { return QStringLiteral("s"); }
    static bool onePropertyAsEmptyMapping() { return false; }
};

class PhoneRestAutoMappingObject : public RestAutoMappingObject
{
    Q_GADGET
};

template<class Base>
const RecordClass *baseRecordClass()
{
    if constexpr (requires { Base::staticRecordClass(); })
        return &Base::staticRecordClass();
    else
        return nullptr;
}

#define RECORD(Class, Base)                                                                                     \
public:                                                                                                         \
    using Super = Base;                                                                                         \
    static const RecordClass &staticRecordClass()                                                               \
    {                                                                                                           \
        static const RecordClass declared(                                                                      \
            &staticMetaObject, baseRecordClass<Base>(), [] { return RecordPtr(std::make_shared<Class>()); },    \
            &mappingOf<Class>);                                                                                 \
        return declared;                                                                                        \
    }                                                                                                           \
    const RecordClass &recordClass() const override { return staticRecordClass(); }                             \
    static const RestObjectMapping &restObjectMapping() { return mappingOf<Class>(); }                          \
    static inline const RecordRegistration recordRegistration{                                                  \
        #Class, &staticRecordClass, [] { return ArchivablePtr(std::make_shared<Class>()); }};

#define RECORD_FIELD(Type, name, info)                                                                          \
    Q_PROPERTY(QVariant name MEMBER name)                                                                       \
    Q_CLASSINFO(#name, info)                                                                                    \
public:                                                                                                         \
    Type name;

#define VALUE(name) Q_PROPERTY(QVariant name MEMBER name) public: QVariant name;   // as delivered
#define OPTIONAL(name) RECORD_FIELD(QVariant, name, "?")                // a value that a configuration may lack
#define ONE(Class, name) RECORD_FIELD(One<Class>, name, #Class)         // a nested record
#define MANY(Class, name) RECORD_FIELD(Many<Class>, name, #Class "[]")  // a locked list of records
#define LIST(name) RECORD_FIELD(QVariant, name, "[]")                   // a plain list; its element class follows from its name
