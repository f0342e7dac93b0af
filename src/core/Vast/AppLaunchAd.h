#pragma once
#include "NetworkModel/JsonHttpOperation.h"

// What the ad server has understood of the device.
class AppLaunchAdPost : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(AppLaunchAdPost, PhoneRestAutoMappingObject)
    VALUE(bn) VALUE(mn) VALUE(os) VALUE(rs) VALUE(mac) VALUE(idfa) VALUE(imei) VALUE(anid) VALUE(ctmid)
    VALUE(ip) VALUE(lct) VALUE(aaid) VALUE(openudid) VALUE(udid) VALUE(odin) VALUE(duid) VALUE(fmt) VALUE(ct)
    VALUE(aid) VALUE(post_init) VALUE(mml) VALUE(dpi) VALUE(mmc) VALUE(aw) VALUE(ah) VALUE(lt) VALUE(ts) VALUE(ver)
public:
    static void map(RestObjectMapping &table);          // "init" is `post_init`
    QByteArray paramsData() const;
};

class AppLaunchAdData : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(AppLaunchAdData, PhoneRestAutoMappingObject)
    VALUE(type)                                         // 1: a picture, the only kind that is shown
    VALUE(url)
    VALUE(impression)
    VALUE(duration)                                     // seconds
    VALUE(click)
    VALUE(title)
    VALUE(jump_type)                                    // where its details are, with `jump_val`
    VALUE(jump_val)
    VALUE(update_url)
    VALUE(backup_url)                                   // pictures of the launches to come
    ONE(AppLaunchAdPost, postdata)
public:
    QVariantMap cacheDictionary() const;
};

// The question for the picture that the application starts with, and its answer.
class AppLaunchAd : public JsonData
{
    Q_GADGET
    RECORD(AppLaunchAd, JsonData)
    DATA_ONE(AppLaunchAdData)
    static QString baseURL();
    static QString op(int slot, const QVariant &allowad, int init);
    static QString typeObject();
    static QString requestMethod();
    static QVariantMap postData(int slot, const QVariant &allowad, int init);
    static QString requestURL(int slot, const QVariant &allowad, int init);
    static QString buildParamtersString(const QVariantMap &parameters);            // not escaped
    static QString requestString(int slot, const QVariant &allowad, int init);     // the address for reports
    static OperationPtr buildOperation(int slot, const QVariant &allowad, int init);
};
