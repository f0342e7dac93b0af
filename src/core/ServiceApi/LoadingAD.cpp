/*
 * Asks for the loading pictures, keeps the answer on disk and finds the one for a collection. A
 * reply goes through saveLoadingAD to the disk cache, defaultLoadingAD reads it back, and the
 * choice is then made on that shared object.
 */
#include "ServiceApi/LoadingAD.h"
#include "NetworkModel/JsonDataCache.h"

static const QString loadingADKey = QStringLiteral("loadingADData");

OperationPtr LoadingAD::buildOperation()
{
    return ZoderiJsonHttpOperation::buildOperation(QStringLiteral("GET"), QStringLiteral("mobile/loadimage"), {},
                                                   &restObjectMapping(), false);
}

void LoadingAD::saveLoadingAD(const std::shared_ptr<LoadingAD> &reply)
{
    JsonDataCache::singleton().saveData(objectOf(reply), loadingADKey);
}

// The same object as long as the same reply is stored: a player reads from it what it has just chosen.
std::shared_ptr<LoadingAD> LoadingAD::defaultLoadingAD()
{
    // The disk is read at every call, but the object is replaced only when the stored bytes
    // differ. A new object each time would lose the `loadingImgUrlStr` chosen on the previous one.
    static std::shared_ptr<LoadingAD> last;
    static QByteArray archiveOfLast;
    QByteArray archive;
    const auto stored = record<LoadingAD>(JsonDataCache::singleton().loadFromDiskWithKey(loadingADKey, &archive));
    if (!stored || !last || archive != archiveOfLast)
        last = stored;
    archiveOfLast = archive;
    return last;
}

void LoadingAD::loadingImgUrlStringWithCid(const QString &cid)
{
    // Cleared first, so that a collection without a picture doesn't keep the previous one's.
    loadingImgUrlStr.clear();
    const auto images = dataRecord();
    if (!images)
        return;
    // Whole ids are compared and the first match wins: "12,35" fits "12" but not "1".
    for (const auto &image : images->loadingAds.all())
        if (text(image->cids).split(u',').contains(cid)) {
            loadingImgUrlStr = text(image->imgUrl);
            return;
        }
}
