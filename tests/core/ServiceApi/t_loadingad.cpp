/*
 * Advertisement records are saved and then asked for the picture that belongs to a collection id.
 * The single test goes from nothing stored, through a record with two pictures, to one with none,
 * and each save replaces the record before.
 */
#include "NetworkModel/JsonDataCache.h"
#include "ServiceApi/LoadingAD.h"
#include "TestService.h"
#include <QJsonDocument>
#include <QtTest>

class LoadingADTest : public QObject
{
    Q_OBJECT
    TestHome home;

    static void save(const QByteArray &json)
    {
        const RecordPtr reply = LoadingAD::restObjectMapping().processObject(QJsonDocument::fromJson(json).object());
        LoadingAD::saveLoadingAD(std::dynamic_pointer_cast<LoadingAD>(reply));
    }
    static QString chosen(const QString &cid)
    {
        LoadingAD::defaultLoadingAD()->loadingImgUrlStringWithCid(cid);
        return LoadingAD::defaultLoadingAD()->loadingImgUrlStr;     // the choice is read back
    }

private slots:
    void choosesThePictureOfACollection()
    {
        QVERIFY(!LoadingAD::defaultLoadingAD());
        save(R"({"err_code":200,"data":{"pullAds":{"imgUrl":"pull"},"loadingAds":[
            {"cids":"12,345","imgUrl":"a"},{"cids":"345, 9","imgUrl":"b"}]}})");
        // With the memory cache emptied, the record has to come back from disk.
        JsonDataCache::singleton().clearMemory();       // as in the background
        QCOMPARE(text(LoadingAD::defaultLoadingAD()->dataRecord()->pullAds->imgUrl), "pull");
        QCOMPARE(chosen("12"), "a");
        // 345 is in both lists and the first picture wins; 34 is only part of an id and matches
        // nothing.
        QCOMPARE(chosen("345"), "a");
        QCOMPARE(chosen("34"), "");
        QCOMPARE(chosen("9"), "");                      // a space belongs to the id
        save(R"({"err_code":200,"data":{"loadingAds":[]}})");
        QCOMPARE(chosen("12"), "");
    }
};

QTEST_GUILESS_MAIN(LoadingADTest)
#include "t_loadingad.moc"
