#include "Vast/DVVideoAd.h"
#include "Vast/AdPing.h"
#include "platform/AdMeasurement.h"
#include "platform/Http.h"
#include "platform/NotificationCenter.h"
#include "platform/Url.h"

static QVariantList variants(const QList<Url> &urls) { return {urls.begin(), urls.end()}; }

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

void DVVideoAd::sendAsynchronousRequest(const Url &url, const QString &context, const QList<Url> &impressionURLs,
                                        const QVariantMap &dict)
{
    if (url.isEmpty())
        return;
    sendAdPing(url, HttpRequest().timeout, [=](int status, const Error &error) {
        const QString address = url.toString(QUrl::FullyEncoded);
        const QString message = status ? context + u'_' + address + QStringLiteral("_status %1").arg(status) : error.description;
        const QVariantList exception{status ? QStringLiteral("53.100%1").arg(status) : codeOf(error), address,
                                     message, variants(impressionURLs), dict};
        NotificationCenter::post(
            QStringLiteral("ADMonitorNotification"), QVariantMap{{QStringLiteral("ADEXCEPTION"), exception}});
    });
}

void DVInlineVideoAd::track(const QList<Url> &urls, const QString &context, const QVariantMap &dict) const
{
    for (const Url &url : urls) {
        if (useMMASDK)
            AdMeasurement::view(QString::fromLatin1(addressToSend(url)));
        else
            sendAsynchronousRequest(url, context, impressionURLs, dict);
    }
}

void DVInlineVideoAd::clickTracking(const QVariantMap &dict) const
{
    for (const Url &url : clickTrackingURLs) {
        if (useMMASDK)
            AdMeasurement::click(QString::fromLatin1(addressToSend(url)));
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
    for (const Url &url : trackingEventCloseUrls)
        sendAsynchronousRequest(url, QStringLiteral("trackingEventClose"), impressionURLs, dict);
}
