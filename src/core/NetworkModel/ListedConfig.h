#pragma once
#include "NetworkModel/DictionaryMapping.h"

// A module's configuration: read once from the bundle's property list named after its class, then changed, if at all,
// by what the server says. One more takes a few lines:
//
//     class DownloadConfig : public RIVOBaseModelConfigDelegate
//     {
//         Q_GADGET
//         RECORD(DownloadConfig, RIVOBaseModelConfigDelegate)
//         VALUE(canStatistics)
//     public:
//         static const std::shared_ptr<DownloadConfig> &sharedConfig() { return sharedConfigOf<DownloadConfig>(); }
//     };
class ListedConfig : public RestAutoMappingObject
{
    Q_GADGET
public:
    void loadWithPlist(const QString &name);            // a list that is missing or lacks a key changes nothing
    virtual void updateWithConfig(const ListedConfig &other);   // takes over every field
    void update() {}
};

// What every in-house module's configuration holds.
class RIVOBaseModelConfigDelegate : public ListedConfig
{
    Q_GADGET
    RECORD(RIVOBaseModelConfigDelegate, ListedConfig)
    VALUE(version)
    VALUE(reviewMode)
    VALUE(developmentEnvironment)
    VALUE(logLevel)
    VALUE(logEnabled)
};

template<class C>
const std::shared_ptr<C> &sharedConfigOf()
{
    static const std::shared_ptr<C> shared = [] {
        auto made = std::make_shared<C>();
        made->loadWithPlist(C::staticRecordClass().name());
        return made;
    }();
    return shared;
}

// A module is loaded with any record; one of another class only draws warnings. `operation` is the loading one's name.
void warnUnlessConfig(const RecordPtr &given, const RecordClass &wanted, const char *operation);
template<class C>
std::shared_ptr<C> configFor(const RecordPtr &given, const char *operation)
{
    warnUnlessConfig(given, C::staticRecordClass(), operation);
    return std::dynamic_pointer_cast<C>(given);
}
