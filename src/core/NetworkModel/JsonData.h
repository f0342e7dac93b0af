#pragma once
#include "NetworkModel/Record.h"

// The envelope of every reply. A call's own envelope is one declaration:
//
//     class UserInfoConn : public JsonData
//     {
//         Q_GADGET
//         RECORD(UserInfoConn, JsonData)
//         DATA_ONE(UserInfoData)
//     };
class JsonData : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(JsonData, PhoneRestAutoMappingObject)
    VALUE(err_code)
    VALUE(err_msg)
    VALUE(data)
public:
    static constexpr bool subclassesExtendMapping = true;   // their fields are mapped only where `map` says so

    bool isValid() const override { return isPresent(data) && integer(err_code) == 200; }
    QString key() const override { return recordClass().name(); }
    enum Code { NeedsLogin = 10007, LoginExpired = 10011 };
    bool refusesTicket() const { return integer(err_code) == NeedsLogin || integer(err_code) == LoginExpired; }
    virtual qint64 count() const;                       // of `data` when it is a list
    QVariantMap encoded() const override;               // the three fields only
    void decode(const QVariantMap &fields) override;
};

// What `data` holds, and further keys beside it that are fields of the class.
#define DATA_ONE(Class, ...)                                                                        \
    static void map(RestObjectMapping &table)                                                       \
    {                                                                                               \
        table.connectOne<Class>(QStringLiteral("data"), QStringLiteral("data"));                    \
        table.mapOneProperties({__VA_ARGS__});                                                      \
    }                                                                                               \
    std::shared_ptr<Class> dataRecord() const { return record<Class>(data); }
#define DATA_MANY(Class, ...)                                                                       \
    static void map(RestObjectMapping &table)                                                       \
    {                                                                                               \
        table.connectMany<Class>(QStringLiteral("data"), QStringLiteral("data"));                   \
        table.mapOneProperties({__VA_ARGS__});                                                      \
    }                                                                                               \
    QList<std::shared_ptr<Class>> dataRecords() const { return records<Class>(data); }

// The table for those calls of an envelope that answer with other data than the rest.
template<class Envelope, class Data>
const RestObjectMapping &mappingWithData()
{
    static const RestObjectMapping table = [] {
        RestObjectMapping made = JsonData::restObjectMapping().cloneWithClass(Envelope::staticRecordClass());
        made.connectOne<Data>(QStringLiteral("data"), QStringLiteral("data"));
        return made;
    }();
    return table;
}
