#include "StatisticsModel/Collector.h"
#include "platform/Bundle.h"
#include <QMetaEnum>

QString Collector::url(Name name)
{
    static const QVariantMap urls = Bundle::propertyList(QStringLiteral("Collectors"));
    return urls.value(QString::fromLatin1(QMetaEnum::fromType<Name>().valueToKey(name))).toString();
}

#include "moc_Collector.cpp"
