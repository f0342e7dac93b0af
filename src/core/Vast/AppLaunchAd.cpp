#include "Vast/AppLaunchAd.h"
#include "BaseKit/Addresses.h"
#include "Vast/AdRequestHelper.h"
#include "Vast/VideoAd.h"

void AppLaunchAdPost::map(RestObjectMapping &table)
{
    table.mapOneKeysToProperties({{QStringLiteral("init"), QStringLiteral("post_init")}});
}

QByteArray AppLaunchAdPost::paramsData() const
{
    QVariantMap fields;
    for (const RecordField &field : recordClass().fields())
        if (isPresent(value(field)))
            fields.insert(field.name == QLatin1String("post_init") ? QStringLiteral("init") : field.name, text(value(field)));
    return parametersString(fields).toUtf8();
}

QVariantMap AppLaunchAdData::cacheDictionary() const
{
    return {{"url", url},           {"duration", duration},  {"impression", impression}, {"click", click},
            {"jumpType", jump_type}, {"jumpValue", jump_val}, {"updateUrl", update_url},  {"backup_url", backup_url}};
}

QString AppLaunchAd::baseURL() { return AdRequestHelper::baseURL() + QStringLiteral("json/app/boot"); }
QString AppLaunchAd::typeObject() { return VideoAd::typeObject(); }
QString AppLaunchAd::requestMethod() { return VideoAd::requestMethod(); }

QString AppLaunchAd::op(int slot, const QVariant &allowad, int init)
{
    return AdRequestHelper::question(AdRequestHelper::ad(slot, {}, slot, allowad, {}, init), AdRequestHelper::user());
}

QVariantMap AppLaunchAd::postData(int slot, const QVariant &allowad, int init)
{
    return {{"p", op(slot, allowad, init)}, {"_type_object", typeObject()}, {"_op", requestMethod()}};
}

QString AppLaunchAd::requestURL(int slot, const QVariant &allowad, int init)
{
    return baseURL() + u'?' + parametersString(postData(slot, allowad, init));
}

QString AppLaunchAd::buildParamtersString(const QVariantMap &parameters) { return AdRequestHelper::readable(parameters); }

QString AppLaunchAd::requestString(int slot, const QVariant &allowad, int init)
{
    return baseURL() + u'?' + buildParamtersString(postData(slot, allowad, init));
}

OperationPtr AppLaunchAd::buildOperation(int slot, const QVariant &allowad, int init)
{
    QVariantMap defaults = ZoderiJsonHttpOperation::addDefaultParams({});
    defaults.remove(QStringLiteral("ticket"));          // the ad server isn't the service
    const QString method = QStringLiteral("POST");
    HttpRequest request = ZoderiJsonHttpOperation::buildRequest(method, requestURL(slot, allowad, init), defaults);
    request.timeout = request.limit = 1;                // the viewer waits for it
    const OperationPtr operation =
        ZoderiJsonHttpOperation::buildOperationWithRequest(method, request, &restObjectMapping(), false);
    operation->tag = requestString(slot, allowad, init);
    return operation;
}

#include "moc_AppLaunchAd.cpp"
