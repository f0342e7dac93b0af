/*
 * Builds failure reports and sends them to the collector. configCommonParams stores the fields
 * that reports have in common in UserDefaults, and buildExceptionOperation reads them back and
 * joins them with the code and the detail. It must therefore run first if a report is to name the
 * user. buildOperation then sends at once or starts an operation.
 */
#include "unused/core/ExceptionConn.h"
#include "BaseKit/Addresses.h"
#include "BaseKit/FailureRecord.h"
#include "NetworkModel/PostData.h"
#include "StatisticsModel/FailureReport.h"
#include "StatisticsModel/ReportText.h"
#include "platform/UserDefaults.h"

static const QString storedParams = QStringLiteral("StatisticsModel.commonParams");

void ExceptionConn::configCommonParams(const QString &userId, const QString &userAccount)
{
    // Built anew and stored whole, so an empty id or account removes the one that an earlier call
    // had stored.
    QVariantMap params = FailureReport::commonFields();
    if (!userAccount.isEmpty())
        params.insert(QStringLiteral("user_account"), userAccount);
    if (!userId.isEmpty())
        params.insert(QStringLiteral("user_id"), userId);
    UserDefaults::set(storedParams, params);
    UserDefaults::synchronize();
    publishInstallNotification(userId, userAccount);
}

void ExceptionConn::buildExceptionOperation(const QString &code, const QString &detail, bool isSync)
{
    const QVariantMap params = FailureReport::fields(UserDefaults::value(storedParams).toMap(),
                                                     {{QStringLiteral("error_code"), code}, {QStringLiteral("error_detail"), detail}});
    buildOperation(QStringLiteral("POST"), {}, params, &restObjectMapping(), false, isSync);
}

void ExceptionConn::buildOperation(const QString &method, const QString &path, const QVariantMap &params,
                                   const RestObjectMapping *mapping, bool enableCache, bool isSync)
{
    // Parameters that give no JSON text end the call without a request.
    if (reportJson(params).isEmpty())
        return;
    const HttpRequest request = buildRequest(method, path, params);
    // The mapping and the cache flag matter to the operation below; this way doesn't use them.
    if (isSync) {
        sendSynchronously(request);
        return;
    }
    const auto operation = std::make_shared<JsonHttpOperation>(request, mapping, request.url.toString(QUrl::FullyEncoded),
                                                               enableCache, false);
    operation->method = method;
    operation->startOperation();
}

// The path is not used, as requests go to the collector's address. GET spreads the parameters over
// the query, while POST packs them as one JSON text into the field "data". With another method
// they are not sent.
HttpRequest ExceptionConn::buildRequest(const QString &method, const QString &, const QVariantMap &params)
{
    HttpRequest request;
    request.method = method.toLatin1();
    request.url = FailureReport::collector();
    request.timeout = request.limit = 30;
    if (method == u"GET")
        request.url = URLByAppendingParameters(request.url, reportTexts(params));
    else if (method == u"POST")
        appendPostData(request, {{QStringLiteral("data"), QString::fromUtf8(reportJson(params, true))}});
    return request;
}

#include "moc_ExceptionConn.cpp"
