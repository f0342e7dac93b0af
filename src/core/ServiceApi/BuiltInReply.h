#pragma once
#include "NetworkModel/JsonData.h"
#include "platform/Bundle.h"
#include <QJsonObject>

// A reply that ships with the program, for as long as the service hasn't answered. Empty when it is missing or broken.
template<class Envelope>
std::shared_ptr<Envelope> builtInReply(const QString &name)
{
    const QJsonObject object = QJsonObject::fromVariantMap(Bundle::json(name).toMap());
    return std::static_pointer_cast<Envelope>(Envelope::restObjectMapping().processObject(object));
}
