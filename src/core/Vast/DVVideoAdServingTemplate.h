#pragma once
#include "Vast/DVVideoAd.h"
#include "Vast/XmlElement.h"
#include "platform/Error.h"

// The ads that a server has for a video, by where they show.
class DVVideoAdServingTemplate
{
public:
    // Codes of "DVVideoAdServingTemplateErrorDomain". One bad ad spoils the document.
    enum ErrorCode { NotXml = 100, BadAd = 101, NeitherInLineNorWrapper = 200 };
    static std::shared_ptr<DVVideoAdServingTemplate> initWithData(const QByteArray &data, Error *error);
    static std::shared_ptr<DVVideoAdServingTemplate> initWithXMLDocument(const std::shared_ptr<const XmlDocument> &document,
                                                                        Error *error);

    QList<std::shared_ptr<DVInlineVideoAd>> ads;        // before the film
    QList<std::shared_ptr<DVInlineVideoAd>> midAds;     // breaks in it
    QList<std::shared_ptr<DVInlineVideoAd>> endAds;     // no server sends any yet
    QList<std::shared_ptr<DVInlineVideoAd>> imageAds;   // while it is paused
    QList<std::shared_ptr<DVFloatVideoAd>> floatAds;    // in its corner
    qint64 netTimeout = 0;                              // seconds that an ad may stall
    qint64 MidRollPreTime = 0;                          // seconds to play before there are breaks
    qint64 vipNoAd = 0;                                 // 1: none for this viewer
    std::shared_ptr<const XmlDocument> document;

    double videoTotalTime() const;                      // of `ads`, in seconds
};
