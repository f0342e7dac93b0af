#pragma once
#include <QVariantMap>

// The request for the ads of a video: what a player posts, field by field.
class VideoAd
{
public:
    static QString baseURL();
    static QString op(int place, const QString &pu, int allowAD, bool continuePlay);   // `pu`: the video's page
    static QString vp(const QString &adParams) { return adParams.isNull() ? QStringLiteral("") : adParams; }
    static QString typeObject() { return QStringLiteral("p,v"); }
    static QString requestMethod() { return QStringLiteral("get"); }
    static QVariantMap fields(int place, const QString &pu, int allowAD, const QString &adParams, bool continuePlay);
    static QString requestURL(
        int place, const QString &pu, int allowAd, const QString &info, bool continuePlay); // for reports
};
