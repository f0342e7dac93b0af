#include "Vast/DVVideoAdServingTemplate.h"
#include "BaseKit/Value.h"
#include "Vast/DVTimeIntervalFormatter.h"
#include "platform/Url.h"
#include <cmath>

static Error templateError(int code, const QString &description, const Error &underlying = {})
{
    const QString cause = underlying ? QStringLiteral("%1 %2").arg(underlying.code).arg(underlying.description) : QString();
    return {QStringLiteral("DVVideoAdServingTemplateErrorDomain"), code, description, cause};
}

static Url urlOf(const XmlElement &element)
{
    const Url url = urlFromText(element.text());
    return url.isRelative() ? Url() : url;
}

// A document tells where on the network a film or a picture is, never which file to read here.
static Url mediaURL(const XmlElement &element)
{
    const Url url = urlOf(element);
    return url.scheme() == u"http" || url.scheme() == u"https" ? url : Url();
}

static void addURLElement(const XmlElement &element, QList<Url> &urls)
{
    if (const Url url = urlOf(element); !url.isEmpty())
        urls << url;
}

static QList<Url> urlsOf(const QList<XmlElement> &elements)
{
    QList<Url> urls;
    for (const XmlElement &element : elements)
        addURLElement(element, urls);
    return urls;
}

static double durationOf(const XmlElement &element)
{
    const double duration = DVTimeIntervalFormatter::timeIntervalWithString(element.text());
    return std::isnan(duration) ? 0 : duration;
}

static void readClick(const XmlElement &element, DVInlineVideoAd &ad)
{
    if (!element)
        return;
    ad.clickThroughURL = urlOf(element);
    if (const QString external = element.attribute("external"); !external.isNull())
        ad.clickTroughExternal = integer(external);
}

static void populateLinear(DVInlineVideoAd &ad, const XmlElement &linear)
{
    ad.type = DVVideoAd::Linear;
    ad.duration = durationOf(linear.child("Duration"));
    const XmlElement clicks = linear.child("VideoClicks");
    readClick(clicks.child("ClickThrough"), ad);
    ad.clickTrackingURLs = urlsOf(clicks.children("ClickTracking"));
    ad.fileURL = mediaURL(linear.child("MediaFiles").child("MediaFile"));

    const std::pair<const char *, QList<Url> *> events[] = {
        {"start", &ad.trackingEventStartURLs},
        {"firstQuartile", &ad.trackingEventFirstQuartileURLs},
        {"midpoint", &ad.trackingEventMidPointURLs},
        {"thirdQuartile", &ad.trackingEventThirdQuartileUrls},
        {"complete", &ad.trackingEventCompleteURLs},
    };
    for (const XmlElement &tracking : linear.child("TrackingEvents").children("Tracking"))
        for (const auto &[name, urls] : events)
            if (tracking.attribute("event") == QLatin1String(name))
                addURLElement(tracking, *urls);
}

static void populateNonLinear(DVInlineVideoAd &ad, const XmlElement &nonLinearAds)
{
    ad.type = DVVideoAd::NonLinear;
    ad.duration = durationOf(nonLinearAds.child("Duration"));
    if (const auto corner = dynamic_cast<DVFloatVideoAd *>(&ad)) {
        for (const XmlElement &tracking : nonLinearAds.child("TrackingEvents").children("Tracking")) {
            const QString event = tracking.attribute("event");
            if (event == u"view")
                addURLElement(tracking, corner->trackingEventViewUrls);
            else if (event == u"close")
                addURLElement(tracking, corner->trackingEventCloseUrls);
        }
    }
    const XmlElement nonLinear = nonLinearAds.child("NonLinear");
    if (!nonLinear)
        return;
    static const QStringList pictures{QStringLiteral("image/jpeg"), QStringLiteral("image/jpg"), QStringLiteral("image/png"),
                                      QStringLiteral("image/gif")};
    const XmlElement resource = nonLinear.child("StaticResource");
    if (pictures.contains(resource.attribute("creativeType")))
        ad.fileURL = mediaURL(resource);
    readClick(nonLinear.child("NonLinearClickThrough"), ad);
    ad.clickTrackingURLs = urlsOf(nonLinear.children("NonLinearClickTracking"));
}

static void populateInlineVideoAd(DVInlineVideoAd &ad, const XmlElement &inLine)
{
    ad.system = inLine.child("AdSystem").text();
    ad.title = inLine.child("AdTitle").text();
    ad.impressionURLs = urlsOf(inLine.children("Impression"));
    ad.useMMASDK = inLine.child("Impression").attribute("sdk") == u"1";
    const XmlElement creative = inLine.child("Creatives").child("Creative");
    if (const XmlElement linear = creative.child("Linear"))
        populateLinear(ad, linear);
    if (const XmlElement nonLinearAds = creative.child("NonLinearAds"))
        populateNonLinear(ad, nonLinearAds);
}

static std::shared_ptr<DVInlineVideoAd> videoAdWithXMLElement(const XmlElement &element, Error *error)
{
    std::shared_ptr<DVInlineVideoAd> ad;
    const XmlElement content = element.firstNode();
    if (content.name() == u"InLine") {
        if (element.attribute("type") == u"float")
            ad = std::make_shared<DVFloatVideoAd>();
        else
            ad = std::make_shared<DVInlineVideoAd>();
    } else if (content.name() == u"Wrapper") {
        const auto wrapper = std::make_shared<DVWrapperVideoAd>();
        wrapper->type = DVVideoAd::Wrapper;
        const XmlElement next = content.child("VASTAdTagURI");
        if (!next) {
            *error = templateError(DVVideoAdServingTemplate::BadAd, QStringLiteral("a wrapper without VASTAdTagURI"));
            return nullptr;
        }
        wrapper->URL = urlOf(next);
        ad = wrapper;
    } else {
        *error = templateError(DVVideoAdServingTemplate::NeitherInLineNorWrapper, QStringLiteral("neither InLine nor Wrapper"));
        return nullptr;
    }
    populateInlineVideoAd(*ad, content);

    ad->identifier = element.attribute("id");
    if (const QString second = element.attribute("t"); !second.isNull()) {
        ad->midTime = integer(second);
        ad->type = DVVideoAd::MidRoll;
    }
    if (const auto corner = dynamic_cast<DVFloatVideoAd *>(ad.get())) {
        corner->type = DVVideoAd::Float;
        corner->interval = number(element.child("Extensions").child("RollTime").text());
    }
    return ad;
}

std::shared_ptr<DVVideoAdServingTemplate> DVVideoAdServingTemplate::initWithData(const QByteArray &data, Error *error)
{
    QString problem;
    if (const auto document = XmlDocument::documentWithData(data, &problem))
        return initWithXMLDocument(document, error);
    *error = templateError(NotXml, QStringLiteral("not an XML document: ") + problem);
    return nullptr;
}

std::shared_ptr<DVVideoAdServingTemplate>
DVVideoAdServingTemplate::initWithXMLDocument(const std::shared_ptr<const XmlDocument> &document, Error *error)
{
    const XmlElement root = document->rootElement();
    auto result = std::make_shared<DVVideoAdServingTemplate>();
    for (const XmlElement &element : root.children("Ad")) {
        Error problem;
        const std::shared_ptr<DVInlineVideoAd> ad = videoAdWithXMLElement(element, &problem);
        if (!ad) {
            *error = templateError(BadAd, QStringLiteral("an ad can't be read"), problem);
            return nullptr;
        }
        switch (ad->type) {
        case DVVideoAd::Linear:
        case DVVideoAd::Wrapper: result->ads << ad; break;
        case DVVideoAd::MidRoll: result->midAds << ad; break;
        case DVVideoAd::NonLinear: result->imageAds << ad; break;
        case DVVideoAd::Float: result->floatAds << std::static_pointer_cast<DVFloatVideoAd>(ad); break;
        }
    }
    const XmlElement settings = root.child("Extensions");
    result->netTimeout = integer(settings.child("CreativeNetTimeout").text());
    result->MidRollPreTime = integer(settings.child("MidRollPreTime").text());
    result->vipNoAd = integer(settings.child("VipNoAd").text());
    result->document = document;
    return result;
}

double DVVideoAdServingTemplate::videoTotalTime() const
{
    double total = 0;
    for (const auto &ad : ads)
        total += ad->duration;
    return total;
}
