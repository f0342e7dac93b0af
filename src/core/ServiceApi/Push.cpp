/*
 * Turns the payload of a push message into a Push record, and reports this device's push settings
 * to the service. The report takes the caller's parameters, adds what is known of device, system,
 * application and user, and goes out as a JSON body through the shared NetworkModel.
 */
#include "ServiceApi/Push.h"
#include "NetworkModel/ApiPath.h"
#include "NetworkModel/NetworkModel.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "platform/Bundle.h"
#include "platform/Device.h"
#include "platform/Log.h"
#include <QJsonDocument>

std::shared_ptr<Push> Push::instance(const QVariantMap &payload)
{
    // The mapping is Push's own, so the record it creates is a Push and the unchecked cast holds.
    return std::static_pointer_cast<Push>(restObjectMapping().processObject(QJsonObject::fromVariantMap(payload)));
}

static std::optional<QByteArray> json(const QVariantMap &params)
{
    for (const auto &[name, value] : params.asKeyValueRange()) {
        // QJsonValue turns what it can't represent into null. A present value that ends as null
        // would therefore be sent as null unnoticed; here it stops the whole report.
        if (isPresent(value) && QJsonValue::fromVariant(value).isNull()) {
            Log::console(QStringLiteral("+[PostPushOperation buildOperationWithParams:success:failure:], "
                                        "Serialization request params exception. exception = %1 can't be written as JSON").arg(name));
            return std::nullopt;
        }
    }
    return QJsonDocument(QJsonObject::fromVariantMap(params)).toJson(QJsonDocument::Compact);
}

void PostPushOperation::buildOperationWithParams(const QVariantMap &given, const RIVORequestOperation::Success &success,
                                                 const RIVORequestOperation::Failure &failure)
{
    QVariantMap params = given;
    // These are set after the caller's values are copied, so they win over entries of the same
    // name.
    params[QStringLiteral("device")] = Device::model();
    params[QStringLiteral("osType")] = QStringLiteral("ios");
    params[QStringLiteral("appVersion")] = Bundle::shortVersion();
    params[QStringLiteral("osVersion")] = Device::systemVersionText();
    params[QStringLiteral("ticket")] = UserInfoAccesser::getUserTicket();
    // The value sent as "mac" is the installation's identifier, not a hardware address.
    params[QStringLiteral("mac")] = Device::installationId();
    const auto body = json(params);
    // Without a body no request goes out, and neither `success` nor `failure` is called.
    if (!body)
        return;

    const auto request = std::make_shared<RIVORequestOperation>();
    // Method and address are looked up under the same key, so both must change together.
    request->method = ApiPath::methodForKey(QStringLiteral("push.postParam"));
    request->URLString = ApiPath::absolutePathForKey(QStringLiteral("push.postParam"));
    request->customRequestHeaders = {{QStringLiteral("Content-Type"), QStringLiteral("application/json")}};
    request->customHttpBody = body;
    request->timeoutInterval = 30;
    request->setCompletionBlock(success, failure);
    NetworkModel::sharedModel()->requestWithOperation(request);
}

#include "moc_Push.cpp"
