#pragma once
#include <QHash>
#include <QJsonObject>
#include <QStringList>
#include <memory>

class DynamicCodingJsonData;
struct RecordClass;
using RecordPtr = std::shared_ptr<DynamicCodingJsonData>;

// From the keys of a JSON reply to the fields of a record class. Made once per class, then only read.
class RestObjectMapping
{
public:
    using Table = const RestObjectMapping &(*)();       // asked for when first needed, so that classes may hold themselves

    explicit RestObjectMapping(const RecordClass &associatedClass) : m_class(&associatedClass) {}
    RestObjectMapping cloneWithClass(const RecordClass &other) const;

    void mapKey(const QString &key, const QString &property, bool hasMany);
    void connect(const QString &key, const RestObjectMapping &mapping, const QString &property, bool hasMany);
    void connect(const QString &key, Table mapping, const QString &property, bool hasMany);

    // A derived entry under the service's name for it, or none for what no reply fills.
    void renameKey(const QString &from, const QString &to) { m_entries.insert(to, m_entries.take(from)); }
    void removeKey(const QString &key) { m_entries.remove(key); }

    using Names = QList<std::pair<QString, QString>>;
    void mapOneKey(const QString &key, const QString &property) { mapKey(key, property, false); }
    void mapManyKey(const QString &key, const QString &property) { mapKey(key, property, true); }
    void mapOneKeysToProperties(const Names &names) { for (const auto &[key, property] : names) mapKey(key, property, false); }
    void mapManyKeysToProperties(const Names &names) { for (const auto &[key, property] : names) mapKey(key, property, true); }
    void mapOneProperties(const QStringList &names) { for (const QString &name : names) mapKey(name, name, false); }
    void mapManyProperties(const QStringList &names) { for (const QString &name : names) mapKey(name, name, true); }
    void mapOneProperty(const QString &name) { mapKey(name, name, false); }
    void mapManyProperty(const QString &name) { mapKey(name, name, true); }
    void mapOnePropertiesToKeys(const Names &names) { for (const auto &[property, key] : names) mapKey(key, property, false); }
    void mapManyPropertiesToKeys(const Names &names) { for (const auto &[property, key] : names) mapKey(key, property, true); }
    void mapOnePropertiesArray(const QStringList &names) { mapOneProperties(names); }
    void mapManyPropertiesArray(const QStringList &names) { mapManyProperties(names); }
    template<class R> void connectOne(const QString &key, const QString &property) { connect(key, &R::restObjectMapping, property, false); }
    template<class R> void connectMany(const QString &key, const QString &property) { connect(key, &R::restObjectMapping, property, true); }

    RecordPtr processObject(const QJsonObject &object) const;
    RecordPtr processArray(const QJsonArray &array) const;  // none without an entry for the empty key

    const RecordClass &associatedClass() const { return *m_class; }
    QStringList keys() const { return m_entries.keys(); }

    // Entries for what the class itself declares, beside its base's.
    void mapDeclared(const QString &classPrefix, bool trimId, const QString &manyPostfix, bool onePropertyAsEmptyMapping);
    // The table that follows from that alone.
    static RestObjectMapping autoMappingClass(const RecordClass &recordClass, const QString &classPrefix = {}, bool trimId = false,
                                              const QString &manyPostfix = QStringLiteral("s"),
                                              bool onePropertyAsEmptyMapping = true);

private:
    struct Entry
    {
        int field = -1;                                 // in the class's `fields()`
        bool many = false;
        const RestObjectMapping *fixed = nullptr;
        Table table = nullptr;
        const RestObjectMapping *nested() const { return fixed ? fixed : table ? &table() : nullptr; }
    };
    void set(const QString &key, const QString &property, Entry entry);

    const RecordClass *m_class;
    QHash<QString, Entry> m_entries;
};

// How a class gets its table: it starts from its base's, and an envelope's fields stay out while all others' are mapped
// by their names; then the class's own `static void map(RestObjectMapping &table)`, if it has one, adds or replaces
// entries. A `map` that wants nothing derived starts with `table = RestObjectMapping(staticRecordClass());`.
template<class C>
consteval bool declaresMap()
{
    if constexpr (!requires(RestObjectMapping &table) { C::map(table); })
        return false;
    else if constexpr (!requires(RestObjectMapping &table) { C::Super::map(table); })
        return true;
    else
        return &C::map != &C::Super::map;
}

template<class C>
const RestObjectMapping &mappingOf()
{
    static const RestObjectMapping table = [] {
        RestObjectMapping made(C::staticRecordClass());
        if constexpr (requires { C::Super::restObjectMapping(); })
            made = C::Super::restObjectMapping().cloneWithClass(C::staticRecordClass());
        if constexpr (!requires { C::classPrefix(); })
            made.mapDeclared({}, false, QStringLiteral("s"), false);
        else if constexpr (!C::Super::subclassesExtendMapping)
            made.mapDeclared(C::classPrefix(), C::trimId(), C::manyPostfix(), C::onePropertyAsEmptyMapping());
        if constexpr (declaresMap<C>())
            C::map(made);
        return made;
    }();
    return table;
}
