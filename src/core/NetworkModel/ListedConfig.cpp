#include "NetworkModel/ListedConfig.h"
#include "platform/Bundle.h"
#include "platform/Log.h"

void ListedConfig::loadWithPlist(const QString &name)
{
    Error error;
    const RecordPtr read = recordFromDictionary(recordClass(), Bundle::propertyList(name), &error);
    if (read)
        updateWithConfig(static_cast<const ListedConfig &>(*read));
    else
        LogWarn("Config|", QStringLiteral("%1: %2").arg(name, error.description));
}

void ListedConfig::updateWithConfig(const ListedConfig &other)
{
    for (const RecordField &field : recordClass().fields())
        setValue(field, other.value(field.name));
}

void warnUnlessConfig(const RecordPtr &given, const RecordClass &wanted, const char *operation)
{
    if (!std::dynamic_pointer_cast<RIVOBaseModelConfigDelegate>(given))
        LogWarn("Config|", QStringLiteral("%1 configParam not conformsToProtocol.").arg(QLatin1String(operation)));
    if (!given || !given->recordClass().isKindOf(wanted))
        LogWarn("Config|", QStringLiteral("%1 configParam is not kind of %2 class.").arg(QLatin1String(operation), wanted.name()));
}
