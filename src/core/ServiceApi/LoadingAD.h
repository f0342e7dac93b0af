#pragma once
#include "NetworkModel/ServiceCall.h"

// The service's own pictures for two waits: while a video loads, by its collection, and while a home page refreshes.

class LoadingADDataItem : public RestAutoMappingObject
{
    Q_GADGET
    RECORD(LoadingADDataItem, RestAutoMappingObject)
    VALUE(cids)                                         // the collections it is for, with commas between
    VALUE(imgUrl)
};

class LoadingADData : public RestAutoMappingObject
{
    Q_GADGET
    RECORD(LoadingADData, RestAutoMappingObject)
    ONE(LoadingADDataItem, pullAds)
    MANY(LoadingADDataItem, loadingAds)
};

// Asked for at each start and kept until a later answer replaces it. Main thread.
class LoadingAD : public JsonData
{
    Q_GADGET
    RECORD(LoadingAD, JsonData)
    DATA_ONE(LoadingADData)
    static OperationPtr buildOperation();
    static void saveLoadingAD(const std::shared_ptr<LoadingAD> &reply);
    static std::shared_ptr<LoadingAD> defaultLoadingAD();       // none before the first answer

    void loadingImgUrlStringWithCid(const QString &cid);        // chooses `loadingImgUrlStr`
    QString loadingImgUrlStr;                           // empty: the player's own picture
};
