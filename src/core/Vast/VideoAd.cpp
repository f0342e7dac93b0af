#include "Vast/VideoAd.h"
#include "BaseKit/Addresses.h"
#include "Vast/AdRequestHelper.h"
#include <QJsonDocument>
#include <QJsonObject>

QString VideoAd::baseURL() { return AdRequestHelper::baseURL() + QStringLiteral("video/player"); }

QString VideoAd::op(int place, const QString &pu, int allowAD, bool continuePlay)
{
    QVariantMap user = AdRequestHelper::user();
    user.insert(QStringLiteral("isContinue"), int(continuePlay));
    QVariantMap p = AdRequestHelper::version();
    p.insert(QStringLiteral("m"), AdRequestHelper::ad(place, pu, {}, allowAD, 1, {}));
    p.insert(QStringLiteral("u"), user);
    p.insert(QStringLiteral("c"), AdRequestHelper::device());
    return QString::fromUtf8(QJsonDocument(QJsonObject::fromVariantMap(p)).toJson());
}

QVariantMap VideoAd::fields(int place, const QString &pu, int allowAD, const QString &adParams, bool continuePlay)
{
    return {{QStringLiteral("p"), op(place, pu, allowAD, continuePlay)},
            {QStringLiteral("v"), vp(adParams)},
            {QStringLiteral("_type_object"), typeObject()},
            {QStringLiteral("_op"), requestMethod()}};
}

QString VideoAd::requestURL(int place, const QString &pu, int allowAd, const QString &info, bool continuePlay)
{
    return baseURL() + u'?' + parametersString(fields(place, pu, allowAd, info, continuePlay));
}
