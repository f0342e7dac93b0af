#pragma once
#include "platform/Url.h"
#include <QList>
#include <QVariantMap>

// The ads of a document. Made by its reader and never changed afterwards.
class DVVideoAd
{
public:
    enum Type { None = 0, Linear = 1, MidRoll = 2, NonLinear = 4, Wrapper = 5, Float = 6 };

    virtual ~DVVideoAd() = default;
    virtual QString description() const { return identifier; }         // for logs

    QString identifier;
    int type = None;
    qint64 midTime = 0;                                 // where in the film it belongs, in seconds

protected:
    // Fetches the address. If that fails, "ADMonitorNotification" tells of it.
    static void sendAsynchronousRequest(const Url &url, const QString &context, const QList<Url> &impressionURLs,
                                        const QVariantMap &dict);
};

// One who counts an ad, and whether through the measurement kit.
struct DVVideoAdReporter
{
    Url url;
    bool useMMASDK = false;
};

// Whoever shows an ad tells it what happened; it lets those know who count. `dict` says in which video: "v", "ci", "o".
class DVInlineVideoAd : public DVVideoAd
{
public:
    QString description() const override { return identifier + u' ' + fileURL.toString(); }

    QString system, title;
    QList<Url> impressionURLs;
    Url clickThroughURL;                                // where a tap leads
    QList<Url> clickTrackingURLs;
    double duration = 0;                                // seconds
    Url fileURL;                                        // film or picture
    QList<Url> trackingEventStartURLs, trackingEventCompleteURLs, trackingEventFirstQuartileURLs, trackingEventMidPointURLs,
        trackingEventThirdQuartileUrls;
    qint64 clickTroughExternal = 0;                     // 1: a tap leads out of the application
    bool useMMASDK = false;                             // the measurement kit counts, we don't

    void trackImpressions(const QVariantMap &dict) const;
    void clickTracking(const QVariantMap &dict) const;
    void trackEventStart(const QVariantMap &dict) const;
    void trackEventFirstQuartile(const QVariantMap &dict) const;
    void trackEventMidPoint(const QVariantMap &dict) const;
    void trackEventThirdQuartile(const QVariantMap &dict) const;
    void trackEventComplete(const QVariantMap &dict) const;

protected:
    void track(const QList<Url> &urls, const QString &context, const QVariantMap &dict) const;
};

class DVFloatVideoAd : public DVInlineVideoAd           // in a corner of the film
{
public:
    double interval = 0;                                // seconds between two showings
    QList<Url> trackingEventViewUrls, trackingEventCloseUrls;
    void trackEventView(const QVariantMap &dict) const;
    void trackEventClose(const QVariantMap &dict) const;        // the kit doesn't count these
};

class DVWrapperVideoAd : public DVInlineVideoAd         // the ads are in another document
{
public:
    QString description() const override { return identifier + u' ' + URL.toString(); }
    Url URL;
};
