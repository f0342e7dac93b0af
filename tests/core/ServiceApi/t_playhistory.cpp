/*
 * A viewer signs in, the ticket is saved, and the tests then change history, favourites and
 * purchases and read them back from the service, the first two as short strings. What the service
 * holds carries over from test to test: the two videos synchronised by the first are those the
 * second expects at the end of its history, so the order of declaration matters. Request texts,
 * messages and registration are checked at the end.
 */
#include "Answers.h"
#include "NetworkModel/NetworkModel.h"
#include "NetworkModel/ZoderiJsonHttpOperationConfig.h"
#include "PlayRecords/LocalStores.h"
#include "ServiceApi/Account.h"
#include "ServiceApi/ApplicationConfig.h"
#include "ServiceApi/Purchase.h"
#include "ServiceApi/Push.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "TestService.h"
#include "platform/Bundle.h"
#include "platform/Device.h"
#include <QJsonDocument>
#include <QtTest>

// What a signed-in viewer watched, likes and bought, against the sample service.
class PlayHistoryTest : public QObject, Answers
{
    Q_OBJECT
    TestHome home;
    TestService service;

    void signIn(const QString &mobile)
    {
        const auto user = reply<UserLoginConn>(UserLoginConn::buildOperation({{"mobile", mobile}, {"code", "246810"}}, true))->dataRecord();
        QVERIFY(user);
        // Requests from here on speak for the ticket saved last, so calling signIn again switches
        // the viewer.
        UserInfoAccesser::saveUserTicket(text(user->ticket));
    }
    QString history()
    {
        QStringList videos;
        // The groups are flattened in the order received, so the string also fixes the order of
        // the videos, as in "103001 观看至 02:30".
        for (const auto &group : reply<UserPlayRecordConn>(UserPlayRecordConn::buildOperation())->dataRecords())
            for (const auto &video : group->videos.all())
                videos << video->key() + u' ' + text(video->time) + text(video->playTime);
        return videos.join(u',');
    }
    QString favourites()
    {
        QStringList videos;
        for (const auto &video : reply<UserFavoritesConn>(UserFavoritesConn::buildOperation())->dataRecords())
            videos << video->key();
        return videos.join(u',');
    }

private slots:
    void initTestCase()
    {
        Bundle::setService(service.url());
        ApplicationConfig::configApplicationType("zoderi.iphone");
        signIn("13800000005");
    }

    void recordsOfTheDeviceJoinTheAccount()
    {
        ZodeRIPlayRecords played;
        ZodeRIMyFavorites liked;
        // With nothing recorded on the device there is no operation to send, and the builder
        // returns null.
        QVERIFY(!UserSynchronize::buildPlayRecordSyncOperation(played.toJsonData()));
        // 102001 is added before 103001, and the history read below lists the later one first. The
        // 150 seconds played appear there as 02:30.
        for (const int id : {102001, 103001}) {
            const auto record = std::make_shared<UserPlayRecordVideo>();
            record->videoId = id;
            record->playTime = "150";
            record->isEnd = false;
            played.addRecord(record);
            const auto favourite = std::make_shared<UserFavoritesData>();
            favourite->videoId = id;
            liked.addFavorite(favourite);
        }
        // An answer without a record counts as 0, so it fails the comparison with 1 instead of
        // dereferencing null.
        const auto synchronised = [this](const OperationPtr &operation) {
            const auto result = reply<UserSynchronize>(operation)->dataRecord();
            return result ? integer(result->result) : 0;
        };
        QCOMPARE(synchronised(UserSynchronize::buildPlayRecordSyncOperation(played.toJsonData())), 1);
        // One of the two favourites is taken from position 0, so the account gets 102001 alone,
        // while both play records were sent.
        QCOMPARE(synchronised(UserSynchronize::buildFavoriteSyncOperation(recordsAsJson(liked.getObjectsByStartPos(0, 1)))), 1);
        QCOMPARE(history(), "103001 观看至 02:30,102001 观看至 02:30");
        QCOMPARE(favourites(), "102001");
    }

    void theAccountsHistoryChanges()
    {
        // The last argument marks the video as finished, so the history shows 已看完 and not the 30
        // seconds.
        reply<UserPlayRecordConn>(UserPlayRecordConn::addRecord(101001, "30", 1));
        QCOMPARE(history(), "101001 已看完,103001 观看至 02:30,102001 观看至 02:30");
        // A saveTime of 1 is far older than the record just added, so synchronising it must not
        // overwrite the newer one.
        const auto earlier = std::make_shared<UserPlayRecordVideo>();
        earlier->videoId = 101001;
        earlier->playTime = "10";
        earlier->saveTime = 1;
        reply<UserSynchronize>(UserSynchronize::buildPlayRecordSyncOperation(recordsAsJson(QList{earlier})));
        QCOMPARE(history(), "101001 已看完,103001 观看至 02:30,102001 观看至 02:30");
        QCOMPARE(reply<UserLastPlayRecord>(UserLastPlayRecord::buildOperation())->dataRecords().size(), 3);
        // One request removes two videos, their ids joined by a comma. The old record is then
        // synchronised again and must not bring 101001 back.
        reply<UserPlayRecordRemoveConn>(UserPlayRecordRemoveConn::buildOperation({{"videoId", "101001,103001"}}));
        reply<UserSynchronize>(UserSynchronize::buildPlayRecordSyncOperation(recordsAsJson(QList{earlier})));
        QCOMPARE(history(), "102001 观看至 02:30");

        // true adds a favourite and false removes it, which leaves 101001 as the only one.
        reply<UserFavoritesConn>(UserFavoritesConn::favoriteOperation(101001, true));
        reply<UserFavoritesConn>(UserFavoritesConn::favoriteOperation(102001, false));
        QCOMPARE(favourites(), "101001");
        signIn("13800000002");                          // sees nothing of the user before
        QCOMPARE(favourites(), "");
        // Back with the first viewer, whose favourite 101001 is then removed.
        signIn("13800000005");
        reply<UserFavoritesRemoveConn>(UserFavoritesRemoveConn::buildOperation({{"videoId", "101001"}}));
        QCOMPARE(favourites(), "");
    }

    void aFilmIsBought()
    {
        const auto offer = reply<IAP>(IAP::buildOperation(103001, "SingleFirst", "VOD"))->dataRecord();
        QVERIFY(offer && offer->userInfo->isVip.isValid());
        const auto product = offer->products.all().value(0)->list.all().value(0);
        const auto order = record<IAPOrderData>(reply<IAP>(IAP::buildOrderOperation(text(product->productId), 103001, "VOD"))->data);
        QVERIFY(order);
        // The receipt is the JSON of these values in Base64. The order id and the transaction "7"
        // appear both inside it and beside it, and must agree.
        const QVariantMap paid{{"orderId", order->orderId}, {"productId", product->productId}, {"transactionId", "7"}};
        const QVariantMap receipt{{"orderId", order->orderId}, {"appleOrderId", "7"},
                                  {"receipt", QString(QJsonDocument::fromVariant(paid).toJson().toBase64())}};
        QCOMPARE(integer(reply<IAP>(IAP::buildProvingOperation(receipt, "VOD"))->err_code), 200);

        // Every call sends a new request and uses up one ticket.
        const auto coupon = [this] { return reply<IAP>(IAP::buildTicketOperation(103001, "VOD")); };
        // The first ticket arrives as a plain string; the next line uses the second and third
        // without looking at them.
        QVERIFY(coupon()->iapData().typeId() == QMetaType::QString);
        coupon(), coupon();
        QVERIFY(integer(coupon()->err_code) != 200);    // the fourth of three

        const auto bought = reply<VIPRecordConn>(VIPRecordConn::buildOrderOperation())->dataRecord();
        QVERIFY(bought && bought->list.count() == 1);
        // After three tickets used, none remains.
        QCOMPARE(integer(reply<VIPRecordConn>(VIPRecordConn::buildFilmTicketOperation())->dataRecord()->ticketCount), 0);
        const auto library = reply<VipfilmConn>(VipfilmConn::buildOperation())->dataRecord();
        QVERIFY(library && !text(library->videoDetailData.all().value(0)->name).isEmpty());
    }

    void whatAPurchaseAsksFor()
    {
        // A reference into the shared configuration: changing it affects every operation built
        // afterwards in this process.
        bool &production = ZoderiJsonHttpOperationConfig::singleton().isProductEnvironment;
        production = false;
        // The texts are gathered before anything is compared. A video id of 0 is sent as an empty
        // videoId, while a missing product drops sourceType and videoId as well, although 7 was
        // given. The coupon path stays the same outside production.
        const QStringList all{asked(IAP::buildOrderOperation("vip.month", 0, "VOD")),
                              asked(IAP::buildOrderOperation({}, 7, "VOD")),
                              asked(IAP::buildOperation(7, {}, "VOD")),
                              asked(IAP::buildTicketOperation(7, "VOD")),
                              asked(VIPRecordConn::buildOrderOperation())};
        // Restored before the comparison, because a failing QCOMPARE leaves the method at once and
        // later tests would go on with the test paths.
        production = true;
        QCOMPARE(all, QStringList({"v1/test/iap/order BundleId=com.vudezir.zoderi productId=vip.month sourceType=VOD videoId=",
                                   "v1/test/iap/order BundleId=com.vudezir.zoderi",
                                   "v1/test/iap/getProduct BundleId=com.vudezir.zoderi videoId=7",
                                   "v1/iap/coupon/consume BundleId=com.vudezir.zoderi sourceType=VOD videoId=7",
                                   "v1/test/getVIPRecord"}));
    }

    void aMessageOpensAPage()
    {
        // Fields absent from the message stay invalid, and the unknown key does no harm to the
        // known ones.
        const auto push = Push::instance({{"type", 2}, {"content", "http://page"}, {"other", 1}});
        QCOMPARE(text(push->type) + text(push->content), "2http://page");
        QVERIFY(!push->videoId.isValid() && !push->activityId.isValid());
    }

    void theDeviceRegistersForMessages()
    {
        int succeeded = 0;
        const auto success = [&](const auto &, const QVariant &) { ++succeeded; };
        // The ticket and osType given here are replaced by the real ticket and "ios" in the body
        // sent, whereas action is passed on as it is.
        PostPushOperation::buildOperationWithParams({{"action", "login"}, {"ticket", "forged"}, {"osType", "x"}}, success, {});
        QTRY_COMPARE(succeeded, 1);
        const auto sent = service.log("/v1/push/postParam");
        QCOMPARE(sent.size(), 1);
        // The log keeps the body as text, so it is parsed again before its fields are compared.
        const QJsonObject body = QJsonDocument::fromJson(sent[0]["body"].toString().toUtf8()).object();
        QCOMPARE(sent[0]["headers"]["Content-Type"], "application/json");
        QCOMPARE(body["action"], "login");
        QCOMPARE(body["ticket"], UserInfoAccesser::getUserTicket());
        QCOMPARE(body["osType"], "ios");
        // The version is sent as a number with six decimals.
        QCOMPARE(body["osVersion"], "9.300000");
        // NaN cannot be written as JSON, so no request may go out. The short wait gives a wrongly
        // sent one time to reach the log, which must still hold a single entry.
        PostPushOperation::buildOperationWithParams({{"action", qQNaN()}}, success, {});   // no JSON
        QTest::qWait(50);
        QCOMPARE(service.log("/v1/push/postParam").size(), 1);
    }
};

QTEST_GUILESS_MAIN(PlayHistoryTest)
#include "t_playhistory.moc"
