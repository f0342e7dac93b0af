// What the engine makes of each topic.
#include "BaseKit/Addresses.h"
#include "BaseKit/DeviceInfo.h"
#include "BaseKit/Value.h"
#include "StatisticsModel/Collector.h"
#include "StatisticsModel/FailureReport.h"
#include "StatisticsModel/ReportText.h"
#include "StatisticsModel/StatisticsModel.h"
#include "platform/Log.h"
#include "platform/Url.h"

using Request = RIVORequestOperation::Ptr;

static const QString params = QStringLiteral("params");
static const QString logUrl = QStringLiteral("log_url");

// Null unless it is a text.
static QString collectorOf(const QVariantMap &report)
{
    // The type is checked first because toString() would also turn a number into text, and that
    // would then pass for an address.
    const QVariant url = report.value(logUrl);
    return url.typeId() == QMetaType::QString ? url.toString() : QString();
}

static Request requestTo(const QString &method, const QString &url)
{
    const Request request = std::make_shared<RIVORequestOperation>();
    request->method = method;
    request->URLString = url;
    return request;
}

static Request get(const QUrl &url) { return requestTo(QStringLiteral("GET"), url.toString(QUrl::FullyEncoded)); }

Request StatisticsModel::postOfJson(const QString &url, const QVariant &report, const char *operation)
{
    // A null result means that no request can be made, because the report has no JSON form or no
    // collector is given. Callers must check for it before use.
    const QByteArray body = reportJson(report);
    if (body.isEmpty())
        LogDebug("Statistics|", QStringLiteral("%1, Serialization request params exception. exception = %2")
                                    .arg(QLatin1String(operation), QStringLiteral("a value has no form in JSON")));
    if (body.isEmpty() || url.isEmpty())
        return nullptr;
    const Request request = requestTo(QStringLiteral("POST"), url);
    request->customHttpBody = body;
    // The kind of the report picks the headers: a list goes as text/plain with the mark "special",
    // anything else as application/json. The body is JSON either way.
    if (report.typeId() == QMetaType::QVariantList)
        request->customRequestHeaders = {{QStringLiteral("Content-Type"), QStringLiteral("text/plain")},
                                         {QStringLiteral("special"), QStringLiteral("true")}};
    else
        request->customRequestHeaders = {{QStringLiteral("Content-Type"), QStringLiteral("application/json")}};
    return request;
}

// Nobody reads the reply; only the log tells how it went.
void StatisticsModel::send(const Request &request, const char *operation, const char *what)
{
    // The blocks run after this call has returned, so they keep copies of the texts. They don't
    // capture the request itself, which would then own a block that owns the request.
    const QString name = QLatin1String(operation), did = QLatin1String(what);
    const QString url = request->URLString;
    request->setCompletionBlock(
        [=](const auto &, const QVariant &) { LogDebug("Statistics|", QStringLiteral("%1, %2 success").arg(name, did)); },
        [=](const auto &, const Error &error) {
            LogDebug("Statistics|", QStringLiteral("%1, %2 failed. error = %3").arg(url, did, error.description));
        });
    // Without a network model the request is dropped, and neither block writes to the log.
    if (m_networkModel)
        m_networkModel->requestWithOperation(request);
}

void StatisticsModel::sendRecord(const QVariantMap &record)
{
    if (!isReachable())
        return;
    // The record is combined with m_defaultParams, so install() has to have filled these for the
    // report to tell of phone and user.
    const QByteArray data = reportJson(FailureReport::fields(m_defaultParams, record), true);
    if (data.isEmpty())
        return;
    const Request request = requestTo(QStringLiteral("POST"), QStringLiteral("data.cgi"));
    request->requestParams = {{QStringLiteral("data"), QString::fromUtf8(data)}};
    // The record itself decides how it is sent: its own "use_sync" is passed on to the request.
    request->useSync = flag(record.value(QStringLiteral("use_sync")));
    send(request, __func__, "upload record");
}

void StatisticsModel::sendPlayer(const QVariantMap &report)
{
    QVariant content = report.value(params);
    if (!isReachable() || !content.isValid())
        return;
    // Only a map can take the session; its "sid" replaces one that the report brought along.
    // Content of any other type is posted as it came.
    if (content.typeId() == QMetaType::QVariantMap) {
        QVariantMap fields = content.toMap();
        fields.insert(QStringLiteral("sid"), sessionId());
        content = fields;
    }
    // A request that isn't null has a body, so the dereference for the log has something to read.
    if (const Request request = postOfJson(collectorOf(report), content, __func__)) {
        LogDebug("Statistics|", QString::fromUtf8(*request->customHttpBody));
        send(request, __func__, "upload record");
    }
}

void StatisticsModel::sendPlayerQuality(const QVariantMap &report)
{
    const QString collector = collectorOf(report);
    const QVariant content = report.value(params);
    if (!isReachable() || collector.isEmpty() || !content.isValid())
        return;
    static const QString last = QStringLiteral("l");    // the collector wants it at the end
    // A QVariantMap is ordered by key, which would put "l" in the middle. It is therefore taken
    // out and appended by a second call: from a, l and z come first a and z, then l.
    QVariantMap fields = reportTexts(content);
    QVariantMap end;
    // Content that is no map still sends "l", with an empty text. A map without "l" leaves `end`
    // empty.
    if (content.typeId() != QMetaType::QVariantMap)
        end.insert(last, QStringLiteral(""));
    else if (fields.contains(last))
        end.insert(last, fields.take(last));
    const Request request = get(URLByAppendingParameters(URLByAppendingParameters(urlFromText(collector), fields), end));
    LogDebug("Statistics|", request->URLString);
    send(request, __func__, "upload record");
}

void StatisticsModel::sendSearch(const QVariantMap &parameters)
{
    sendFlat(Collector::url(Collector::Search), parameters, __func__);
}

void StatisticsModel::sendRelevant(const QVariantMap &parameters)
{
    sendFlat(Collector::url(Collector::Recommendation), parameters, __func__);
}

void StatisticsModel::sendFlat(const QString &collector, const QVariantMap &parameters, const char *operation)
{
    // Without parameters there is nothing to tell, so no bare call goes to the collector.
    if (parameters.isEmpty())
        return;
    const Request request = get(URLByAppendingParameters(urlFromText(collector), reportTexts(parameters)));
    LogDebug("Statistics|", request->URLString);
    send(request, operation, "search upload record");
}

void StatisticsModel::sendADMonitor(const QVariantMap &report) { sendAD(QStringLiteral("POST"), report, __func__); }

void StatisticsModel::sendLiveADMonitor(const QVariantMap &report) { sendAD(QStringLiteral("GET"), report, __func__); }

void StatisticsModel::sendAD(const QString &method, const QVariantMap &report, const char *operation)
{
    // Only the collector is required; a report without "params" is still sent. Both kinds of ad
    // report come through here and differ just in the HTTP method and the name in the log.
    const QString collector = collectorOf(report);
    if (collector.isEmpty())
        return;
    const Request request = requestTo(method, collector);
    request->requestParams = reportTexts(report.value(params));
    send(request, operation, "upload AD Exception");
}

void StatisticsModel::sendPageView(const QVariantMap &view)
{
    if (view.isEmpty())
        return;
    QVariantMap parameters = reportTexts(view);
    const QString uuid = QStringLiteral("uuid"), version = QStringLiteral("av");
    // These two are set after the view's own fields and replace fields of the same name.
    parameters.insert(uuid, text(m_defaultParams.value(uuid)));
    parameters.insert(QStringLiteral("sid"), sessionId());
    // The mark is appended to the version that the view carries: "5.2" becomes "5.2.1".
    if (m_enableP2P)
        parameters.insert(version, text(parameters.value(version)) + QStringLiteral(".1"));
    const bool isTablet = DeviceInfo::getDeviceModel() == u"iPad";
    const QString collector = Collector::url(isTablet ? Collector::TabletPageView : Collector::PageView);
    const Request request = requestTo(QStringLiteral("GET"), collector);
    request->requestParams = parameters;
    send(request, __func__, "upload PageView");
}

// Once more at once when it fails.
void StatisticsModel::sendTwice(const Request &request, const Call &succeeded, const std::function<void(const Error &)> &failed)
{
    // Both attempts share this handler. A web page counts as a failure although the transfer
    // succeeded, and it goes straight to `failed` without a second attempt.
    const auto success = [=](const auto &exchange, const QVariant &) {
        if (exchange->response().isWebPage())
            failed({QStringLiteral("StatisticsErrorDomain"), 0, QStringLiteral("a web page answers for the collector"), {}});
        else if (succeeded)
            succeeded();
    };
    // The second request gets blocks of its own, and its failure ends in `failed` instead of
    // another attempt. Two requests are thus the limit, and `failed` is called once at most.
    const Request again = request->copy();
    again->setCompletionBlock(success, [failed](const auto &, const Error &error) { failed(error); });
    // The block holds the model itself, so the second attempt can still be made if m_networkModel
    // has been replaced or released by then. With no model nothing is sent, and neither callback
    // is called.
    const std::shared_ptr<NetworkModel> model = m_networkModel;
    request->setCompletionBlock(success, [model, again](const auto &, const Error &) { model->requestWithOperation(again); });
    if (model)
        model->requestWithOperation(request);
}

void StatisticsModel::sendRealTime(const QVariantMap &report)
{
    const QVariant content = report.value(params);
    // Null when "params" is missing, or when postOfJson finds no JSON form or no collector; the
    // event is then neither sent nor stored.
    const Request request = content.isValid() ? postOfJson(collectorOf(report), content, __func__) : nullptr;
    if (!request)
        return;
    LogDebug("Statistics|", QString::fromUtf8(*request->customHttpBody));
    request->timeoutInterval = 10;
    const QString event = text(report.value(QStringLiteral("event")));
    // There is nothing to do on success, so that callback stays empty, which sendTwice allows for.
    // This one runs when the second attempt has failed or a web page has answered.
    sendTwice(request, {}, [=, this](const Error &error) {
        LogDebug("Statistics|", QStringLiteral("%1, upload record failed. error = %2").arg(collectorOf(report), error.description));
        if (!usesLocalDB())
            return;
        // Each event of a list is stored on its own, so a list of three gives three calls of
        // addEvent. A single map is wrapped in a list to take the same path.
        for (const QVariant &one : content.typeId() == QMetaType::QVariantList ? content.toList() : QVariantList{content})
            addEvent(event, one.toMap());
    });
}
