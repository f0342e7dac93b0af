#include "Vast/DVVideoAd.h"
#include "platform/AdMeasurement.h"
#include "platform/Http.h"
#include "platform/NotificationCenter.h"

static QVariantList variants(const QList<QUrl> &urls) { return {urls.begin(), urls.end()}; }

static QString codeOf(const Error &error)
{
    switch (error.code) {
    case UrlErrorNotConnected:
    case UrlErrorDnsLookupFailed:
    case UrlErrorConnectionLost:
    case UrlErrorCannotConnect:
    case UrlErrorCannotFindHost:
    case UrlErrorTimedOut: return QStringLiteral("53.100002");
    default: return QStringLiteral("53.100010");
    }
}

void DVVideoAd::sendAsynchronousRequest(const QUrl &url, const QString &context, const QList<QUrl> &impressionURLs,
                                        const QVariantMap &dict)
{
    if (url.isEmpty())
        return;
    const auto report = [=](const QString &code, const QString &message) {
        const QVariantList exception{code, withoutTicket(url.toString(QUrl::FullyEncoded)), withoutTicket(message),
                                     variants(impressionURLs), dict};
        NotificationCenter::post(
            QStringLiteral("ADMonitorNotification"), QVariantMap{{QStringLiteral("ADEXCEPTION"), exception}});
    };
    const auto answered = [=](int status) {
        if (status != 200)
            report(QStringLiteral("53.100%1").arg(status),
                   QStringLiteral("%1_%2_status %3").arg(context, url.toString(QUrl::FullyEncoded)).arg(status));
    };
    HttpRequest request;
    request.url = url;
    request.maximumBody = 1024 * 1024;                  // who counts answers with a dot at most
    const auto operation = std::make_shared<HttpOperation>(request);
    operation->success = [=](const std::shared_ptr<HttpOperation> &done, const QByteArray &) {
        answered(done->response().status);
    };
    operation->failure = [=](const std::shared_ptr<HttpOperation> &done, const Error &error) {
        if (done->response().status)
            answered(done->response().status);
        else
            report(codeOf(error), error.description);
    };
    static auto *const queue = new HttpQueue;           // an ad doesn't outlive its player, its pings do
    queue->add(operation);
}

void DVInlineVideoAd::track(const QList<QUrl> &urls, const QString &context, const QVariantMap &dict) const
{
    for (const QUrl &url : urls) {
        if (useMMASDK)
            AdMeasurement::view(url.toString(QUrl::FullyEncoded));
        else
            sendAsynchronousRequest(url, context, impressionURLs, dict);
    }
}

void DVInlineVideoAd::clickTracking(const QVariantMap &dict) const
{
    for (const QUrl &url : clickTrackingURLs) {
        if (useMMASDK)
            AdMeasurement::click(url.toString(QUrl::FullyEncoded));
        else
            sendAsynchronousRequest(url, QStringLiteral("clickTracking"), impressionURLs, dict);
    }
}

void DVInlineVideoAd::trackImpressions(const QVariantMap &dict) const
{
    track(impressionURLs, QStringLiteral("trackImpressions"), dict);
}
void DVInlineVideoAd::trackEventStart(const QVariantMap &dict) const
{
    track(trackingEventStartURLs, QStringLiteral("trackingEventStart"), dict);
}
void DVInlineVideoAd::trackEventFirstQuartile(const QVariantMap &dict) const
{
    track(trackingEventFirstQuartileURLs, QStringLiteral("trackingEventFirstQuartile"), dict);
}
void DVInlineVideoAd::trackEventMidPoint(const QVariantMap &dict) const
{
    track(trackingEventMidPointURLs, QStringLiteral("trackingEventMidPoint"), dict);
}
void DVInlineVideoAd::trackEventThirdQuartile(const QVariantMap &dict) const
{
    track(trackingEventThirdQuartileUrls, QStringLiteral("trackingEventThirdQuartile"), dict);
}
void DVInlineVideoAd::trackEventComplete(const QVariantMap &dict) const
{
    track(trackingEventCompleteURLs, QStringLiteral("trackingEventComplete"), dict);
}
void DVFloatVideoAd::trackEventView(const QVariantMap &dict) const
{
    track(trackingEventViewUrls, QStringLiteral("trackingEventView"), dict);
}

void DVFloatVideoAd::trackEventClose(const QVariantMap &dict) const
{
    for (const QUrl &url : trackingEventCloseUrls)
        sendAsynchronousRequest(url, QStringLiteral("trackingEventClose"), impressionURLs, dict);
}
