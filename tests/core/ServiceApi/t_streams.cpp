#include "Answers.h"
#include "NetworkModel/CDNApi.h"
#include "NetworkModel/ZoderiJsonHttpOperationConfig.h"
#include "ServiceApi/Episodes.h"
#include "ServiceApi/Live.h"
#include "TestService.h"
#include "platform/Bundle.h"
#include "platform/Bus.h"
#include <QJsonArray>
#include <QJsonDocument>

// From a video's id to its stream, against the sample service.
class StreamsTest : public QObject, Answers
{
    Q_OBJECT
    TestHome home;
    TestService service;

    std::shared_ptr<PhoneVideoSourceOperation> sourcesOf(qint64 videoId)
    {
        return reply<PhoneVideoSourceOperation>(PhoneVideoSourceOperation::getSourceWithVideoId(videoId, "device"));
    }
    static QVariantMap dispatched(const VideoAuthentication &video)
    {
        const auto source = video.videoSources.all().value(0);
        return source ? CDNApi::getCDNDic(text(video.videoDomains.toList().value(0)) + text(source->url), text(video.videoId),
                                          text(video.videoName), false)
                      : QVariantMap();
    }
    template<class Record>
    static std::shared_ptr<Record> mapped(const char *json)
    {
        return std::static_pointer_cast<Record>(Record::restObjectMapping().processObject(QJsonDocument::fromJson(json).object()));
    }

private slots:
    void initTestCase() { Bundle::setService(service.url()); }

    void resolvesAVideo()
    {
        const auto information = reply<PhoneVideoUrlOperation>(PhoneVideoUrlOperation::getVideoInfo(201031))->dataRecord();
        QVERIFY(information);
        QCOMPARE(integer(information->pageCount), 2);
        QCOMPARE(text(information->categoryList.all().value(0)->title), "剧集");

        const auto reply = sourcesOf(201031);
        QVERIFY(reply->isValid());
        const auto video = reply->dataRecord();
        QCOMPARE(integer(video->duration), 120);
        QVERIFY(video->DLNASources.count() > 0 && video->videoDomains.toList().size() == 3);
        const QVariantMap stream = dispatched(*video);
        QCOMPARE(CDNApi::getCDNIP(text(stream["info"])), QString("127.0.0.2:%1").arg(service.url().port()));
        QVERIFY(text(stream["info"]).endsWith(".m3u8"));
        answer(PostVVDataOperation::postVVDataById({{"videoId", video->videoId}}));
        QCOMPARE(service.log("/v1/bxr/postvvdata").size(), 1);
    }

    void saysWhichStepFailed()
    {
        QVariantMap failure;
        Bus::subscribe(this, "StatisticsModelRecordNotification", [&](const QVariantMap &data) { failure = data; });
        const auto outcome = [&](const VideoAuthentication &video) {
            failure.clear();
            const QVariantMap stream = dispatched(video);
            return text(stream["errorCode"]) + u' ' + text(failure["error_code"]);
        };
        const auto video = sourcesOf(101001)->dataRecord();
        QVERIFY(video);
        service.set({{"/dispatch/*", QJsonObject{{"status", 404}}}});
        QCOMPARE(outcome(*video), "201404 02.200404");
        service.set({});
        service.stop();
        QCOMPARE(outcome(*video), "203009.-1004 02.200005");
        service.start();
        service.set({{"/v6/video/getSource",
                      QJsonObject{{"values", QJsonObject{{"data.videoDomains", QJsonArray{"http://no-such-host.invalid"}}}}}}});
        QCOMPARE(outcome(*sourcesOf(101001)->dataRecord()), "203001 02.200005");
        service.set({});
        QCOMPARE(outcome(*video), " ");
        Bus::unsubscribe(this);
    }

    void refusalsCarryTheirPanel()
    {
        const struct { qint64 videoId, code; bool trial; } cases[] = {
            {103001, 10022, true}, {104001, 10022, false}, {105001, 10007, false}, {106001, 10021, false}, {107001, 100023, false}};
        for (const auto &[videoId, code, trial] : cases) {
            const auto refused = sourcesOf(videoId);
            QCOMPARE(integer(refused->err_code), code);
            QVERIFY(refused->dataRecord());
            QCOMPARE(refused->dataRecord()->videoSources.count() > 0, trial);
            QCOMPARE(bool(refused->dataRecord()->freeTryTips), trial);
            QCOMPARE(refused->dataRecord()->middle.count() > 0, code == 10022 || code == 10007);
        }
    }

    void mapsTheServicesNames()
    {
        const auto information = mapped<PhoneVideoInfo>(
            R"({"hudong":{"url":"/a"},"videoHudong":1,"videoActivityInfo":{"url":"/b"},"videoDesc":"x","years":null})");
        QCOMPARE(text(information->videoActivityInfo->url), "/a");
        QVERIFY(flag(information->interactionInfoSwitch) && !information->years.isValid());

        const auto video = mapped<VideoAuthentication>(R"({"videoDomains":"one","time":5,"shadowSources":[{"sourceId":7}]})");
        QVERIFY(!video->videoDomains.isValid());
        QCOMPARE(integer(video->duration), 5);
        QCOMPARE(integer(video->DLNASources.all().value(0)->sourceId), 7);

        const auto live = mapped<PhoneLiveUrlObject>(R"({"hudong":{"url":"/a"},"cameraButton":{"title":"t"},"cameraList":[{"cameraId":1}]})");
        QVERIFY(!live->hudong.isValid() && live->cameraButton && live->cameraList.count() == 1);

        const auto tip = mapped<InteractionTipsModel>(R"({"title":"t","startTime":3,"last":4})");
        QVERIFY(text(tip->tips) == "t" && integer(tip->fire) == 3 && integer(tip->last) == 4);
    }

    void asksForLiveItems()
    {
        bool &production = ZoderiJsonHttpOperationConfig::singleton().isProductEnvironment;
        production = false;
        const OperationPtr test = LiveOnLineOperation::liveOnLine(701);
        production = true;
        const std::pair<OperationPtr, const char *> cases[] = {
            {phoneActivityLiveOperation::getActivityLiveInfoById(701), "v1/live/getActivityInfoById actId=701"},
            {phoneActivityLiveOperation::getActivityLiveUrlById(701, 701), "v1/live/getActivitySourceById actId=701"},
            {phoneActivityLiveOperation::getActivityLiveUrlById(701, 7012), "v1/live/getActivitySourceById actId=701 cameraId=7012"},
            {PhoneAncLiveUrlOperation::getAncLiveInfoById(801, false), "v1/live/getAncInfoById liveId=801"},
            {PhoneAncLiveUrlOperation::getAncLiveInfoById(801, true), "v1/live/getAncAuthInfoById liveId=801"},
            {PhoneAncLiveUrlOperation::getAncLiveUrlById(801, 801, false), "v1/live/getAncSourceById cameraId=801 liveId=801"},
            {PhoneAncLiveUrlOperation::getAncLiveUrlById(801, 801, true), "v1/live/getAncAuthSourceById cameraId=801 liveId=801"},
            {PhoneAncLiveUrlOperation::getTVLiveUrlById(601, 2), "v1/live/getAncSourceById liveId=601 liveType=2"},
            {PhoneLiveUrlOperation::getLiveUrlByID(801, true, true), "v1/live/getSourceById liveId=801"},
            {PhoneLiveUrlOperation::getLiveUrlByID(801, false, true), "v1/live/getInfoById liveId=801"},
            {PhoneLiveUrlOperation::getLiveUrlByID(801, true, false), "v1/live/getById liveId=801"},
            {PhoneLiveUrlOperation::getLiveUrlByID(801, false, false), "v1/getById liveId=801"},
            {LiveOnLineOperation::liveOnLine(701), "v1/live/user/online activityId=701"},
            {test, "v1/test/live/user/online activityId=701"},
            {OnLineOperation::buildOperationWithParams({{"sourceId", "801"}}), "v1/live/userOnline sourceId=801"},
        };
        for (const auto &[operation, expected] : cases) {
            QCOMPARE(asked(operation), expected);
            const auto answered = record<JsonData>(answer(operation));
            QVERIFY2(answered && answered->isValid(), expected);
        }
        const auto event = reply<phoneActivityLiveOperation>(phoneActivityLiveOperation::getActivityLiveUrlById(701, 7012))->dataRecord();
        QCOMPARE(event->cameraList.count(), 3);
        const QVariantMap stream = CDNApi::getCDNUrl(text(event->videoSources.all().value(0)->url), "701", {}, false);
        QVERIFY(text(stream["info"]).contains(".m3u8?"));
        QCOMPARE(reply<LiveOnLineOperation>(LiveOnLineOperation::liveOnLine(701))->dataRecord()->camera.count(), 3);
    }

    void pagesThroughEpisodes()
    {
        const auto information = reply<PhoneVideoUrlOperation>(PhoneVideoUrlOperation::getVideoInfo(201001))->dataRecord();
        QVERIFY(information);
        const QString url = text(information->categoryList.all().value(0)->url);
        const OperationPtr first = VideoListOperation::getVideosListByParams(url, {{"videoId", "201001"}, {"pageCount", "1"}});
        const auto list = reply<VideoListOperation>(first);
        QCOMPARE(list->count(), 30);
        QVERIFY(!text(list->reqid).isEmpty());
        QCOMPARE(integer(list->dataRecords().value(0)->rootId), 2);
        for (int i = 0; i < 2; ++i)                     // the second time brings nothing new
            list->pushBack(*reply<VideoListOperation>(list->buildPageAtIndexOperation(first, 2)));
        QCOMPARE(list->count(), 47);
        const auto guessed = information->categoryList.all().last();
        QCOMPARE(integer(guessed->dataType), 2);
        QVERIFY(reply<VideoListOperation>(VideoListOperation::getVideosListByParams(text(guessed->url) + "/mobile/v1/cms",
                                                                                    {{"collectionid", "201"}}))->count() > 0);

        const auto downloads = reply<DownloadListOperation>(
            DownloadListOperation::getDownloadListByParams({{"videoId", "201001"}, {"downloadType", "1"}, {"pageCount", "2"}}));
        QCOMPARE(downloads->count(), 17);
        QVERIFY(downloads->dataRecord()->definitionList.count() > 0 && !downloads->dataRecord()->videoDomains.toList().isEmpty());
        DownloadListOperation empty;
        empty.setDatas(downloads->datas());
        QVERIFY(!empty.data.isValid());

        const auto tips = reply<InteractionTipsOperation>(InteractionTipsOperation::getInteractionDataWith(101001));
        QCOMPARE(integer(tips->dataRecords().value(0)->fire), 20);
    }
};

QTEST_GUILESS_MAIN(StreamsTest)
#include "t_streams.moc"
