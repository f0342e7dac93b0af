#include "BaseKit/Addresses.h"
#include "BaseKit/Digest.h"
#include "NetworkModel/JsonHttpOperation.h"
#include "NetworkModel/PostData.h"
#include "NetworkModel/ZoderiJsonHttpOperationConfig.h"
#include "platform/Bundle.h"
#include "platform/Clock.h"
#include "platform/Device.h"
#include "platform/Url.h"
#include <QBuffer>
#include <QImage>

static bool is(const QString &method, QLatin1String name) { return method.compare(name, Qt::CaseInsensitive) == 0; }
static bool isPost(const QString &method) { return is(method, QLatin1String("POST")); }

QString ZoderiJsonHttpOperation::buildPath(const QString &path)
{
    const QUrl base = ZoderiJsonHttpOperationConfig::singleton().base_url;
    if (path.isEmpty() || path.startsWith(QLatin1String("http")) || base.isEmpty())
        return path;
    if (path.startsWith(u'/'))
        return base.scheme() + QStringLiteral("://") + base.authority(QUrl::FullyEncoded) + path;
    const QString whole = base.toString(QUrl::FullyEncoded);
    return whole + (whole.endsWith(u'/') ? QString() : QStringLiteral("/")) + path;
}

QString ZoderiJsonHttpOperation::getSeqId()
{
    const QString device = Device::installationId();
    return device.isEmpty() ? QString() : md5StringFromString(device + QString::number(Clock::now() * 1000, 'f', 6));
}

QVariantMap ZoderiJsonHttpOperation::addDefaultParams(const QVariantMap &params)
{
    const auto given = [](const QString &text) { return text.isEmpty() ? QStringLiteral("") : text; };
    QVariantMap all = params;
    all[QStringLiteral("device")] = given(Device::model());
    all[QStringLiteral("osType")] = QStringLiteral("ios");
    all[QStringLiteral("appVersion")] = given(Bundle::shortVersion());
    all[QStringLiteral("osVersion")] = given(Device::systemVersionText());
    all[QStringLiteral("ticket")] = given(userTicket ? userTicket() : QString());
    all[QStringLiteral("mac")] = given(Device::installationId());
    all[QStringLiteral("seqId")] = given(getSeqId());
    return all;
}

static HttpRequest requestTo(const QString &method, const QString &path, const QVariantMap &query)
{
    HttpRequest request;
    request.method = method.toLatin1();
    request.url = URLByAppendingParameters(urlFromText(ZoderiJsonHttpOperation::buildPath(path)), query);
    request.timeout = 30;
    return request;
}

HttpRequest ZoderiJsonHttpOperation::buildRequest(const QString &method, const QString &path, const QVariantMap &params)
{
    HttpRequest request = requestTo(method, path, is(method, QLatin1String("GET")) ? params : QVariantMap());
    if (isPost(method))
        appendPostData(request, params);
    return request;
}

HttpRequest ZoderiJsonHttpOperation::buildRequestWithPostData(const QString &method, const QString &path,
                                                              const QVariantMap &params, const Fields &postData)
{
    HttpRequest request = requestTo(method, path, params);
    if (postData && isPost(method))
        appendPostData(request, *postData);
    return request;
}

static void addHeaders(HttpRequest &request, const QVariantMap &headers)
{
    for (auto [name, value] : headers.asKeyValueRange())
        request.addHeader(name.toLatin1(), text(value).toUtf8());
}

HttpRequest ZoderiJsonHttpOperation::buildRequestWithHeaders(const QString &method, const QString &path,
                                                             const QVariantMap &params, const QVariantMap &headers,
                                                             const Fields &postData)
{
    HttpRequest request = buildRequestWithPostData(method, path, params, postData);
    addHeaders(request, headers);
    return request;
}

static QByteArray jpegOf(const QImage &image)
{
    QBuffer jpeg;
    image.save(&jpeg, "JPEG", 85);
    return jpeg.data();
}

HttpRequest ZoderiJsonHttpOperation::buildRequestWithImage(const QString &method, const QString &path, const QVariantMap &params,
                                                           const QVariantMap &headers, const QImage &image,
                                                           const QString &imageName)
{
    HttpRequest request = buildRequestWithHeaders(method, path, params, headers);
    if (!image.isNull() && !imageName.isEmpty())
        appendImageAndFormData(request, jpegOf(image), imageName, {});
    return request;
}

OperationPtr ZoderiJsonHttpOperation::buildOperationWithRequest(const QString &method, const HttpRequest &request,
                                                                const RestObjectMapping *mapping, bool enableCache)
{
    // The address of a POST doesn't tell what it asked for, and what it did isn't done again by a kept answer.
    const auto operation = std::make_shared<ZoderiJsonHttpOperation>(request, mapping, request.url.toString(QUrl::FullyEncoded),
                                                                     enableCache && !isPost(method));
    operation->method = method;
    return operation;
}

OperationPtr ZoderiJsonHttpOperation::buildOperation(const QString &method, const QString &path, const QVariantMap &params,
                                                     const RestObjectMapping *mapping, bool enableCache)
{
    return buildOperationWithRequest(method, buildRequest(method, path, addDefaultParams(params)), mapping, enableCache);
}

OperationPtr ZoderiJsonHttpOperation::buildOperationWithPostData(const QString &method, const QString &path,
                                                                 const QVariantMap &params, const Fields &postData,
                                                                 const RestObjectMapping *mapping, bool enableCache)
{
    return buildOperationWithRequest(method, buildRequestWithPostData(method, path, addDefaultParams(params), postData),
                                     mapping, enableCache);
}

OperationPtr ZoderiJsonHttpOperation::buildOperationWithImage(const QString &method, const QString &path,
                                                              const QVariantMap &params, const QImage &image,
                                                              const RestObjectMapping *mapping, bool enableCache)
{
    return buildOperationWithRequest(method, buildRequestWithImage(method, path, addDefaultParams(params), {}, image,
                                                                   QStringLiteral("avatar")), mapping, enableCache);
}

OperationPtr ZoderiJsonHttpOperation::buildOperationWithHeader(const QString &method, const QString &path,
                                                               const QVariantMap &params, const QVariantMap &header,
                                                               const Fields &postData, const RestObjectMapping *mapping,
                                                               bool enableCache)
{
    return buildOperationWithRequest(method, buildRequestWithHeaders(method, path, addDefaultParams(params), header, postData),
                                     mapping, enableCache);
}
