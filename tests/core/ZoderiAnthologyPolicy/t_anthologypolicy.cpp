#include "ServiceApi/Template.h"
#include "TestService.h"
#include "PlayerState/OrvoPlayerUtils.h"
#include "ZoderiAnthologyPolicy/ZoderiAnthologyPolicy.h"
#include "platform/Clock.h"
#include "platform/Folders.h"
#include "platform/UserDefaults.h"
#include <QtTest>

// A series: its episodes are the videos 501, 502, ... by their positions from 1.
static PlayVideoInfoModel episode(int index, bool isEnded = true, const QString &next = {}, int timestamp = 100)
{
    PlayVideoInfoModel play;
    play.cid = "50";
    play.rootId = "3";
    play.videoId = play.currentAnthologyVideoId = QString::number(500 + index);
    play.nextAnthologyVideoId = next;
    play.currentAntholoyEnded = int(isEnded);
    play.anthologyIndex = index;
    play.timestamp = timestamp;
    play.picUrl = "episode.jpg";
    play.cpicUrl = "series.jpg";
    return play;
}

using Indexes = QVariantList;
static std::shared_ptr<TemplateData> card(const Indexes &updates, int rootId = 3)
{
    auto card = std::make_shared<TemplateData>();
    card->videoId = 590;                                // what it recommends
    card->cid = 50;
    card->rootId = rootId;
    card->isFormal = true;
    QList<std::shared_ptr<UpdateListItem>> items;
    for (const QVariant &index : updates) {
        items << std::make_shared<UpdateListItem>();
        items.last()->index = index;
        items.last()->videoId = 500 + integer(index);   // a number, as some services deliver it
    }
    card->updateList = items;
    return card;
}

static std::shared_ptr<APConfig> settings(const QVariantMap &changes = {})
{
    auto config = std::make_shared<APConfig>();
    config->status = 1;
    config->maxCount = 100;
    config->clearInterval = 7;
    const auto switcher = std::make_shared<APSwitcher>();
    switcher->match = switcher->record = 1;
    config->switcher = switcher;
    QList<std::shared_ptr<APApplyType>> types;
    for (const int rootId : {1, 3}) {                   // the policy 1 stays with what was watched, 2 and 3 move on
        types << std::make_shared<APApplyType>();
        types.last()->rootId = rootId;
        types.last()->policy = rootId;
        types.last()->scope = 4;
    }
    config->applyTypes = types;
    for (const auto &[name, value] : changes.asKeyValueRange())
        config->setValue(name, value);
    return config;
}

class AnthologyPolicyTest : public QObject
{
    Q_OBJECT
    TestHome home;
    Database &db = AnthologyDBManager::sharedDBManager().db;
    ZoderiAnthologyPolicy &policy = ZoderiAnthologyPolicy::sharedModel();
    int count(const char *table) { return db.rows(QStringLiteral("SELECT * FROM ") + table)->size(); }

private slots:
    void initTestCase()
    {
        // As shipped it is off, and covers nothing.
        QCOMPARE(integer(ZoderiAnthologyConfig::sharedConfig()->status), 0);
        QVERIFY(!policy.storeVideoPlayRecord(episode(1)));
        QCOMPARE(policy.queryVideoIdForCID("50", "3", {}, "590"), "590");
    }
    void init()
    {
        db.execute("DELETE FROM tb_playrecord");
        db.execute("DELETE FROM tb_collectioninfo");
        policy.loadWithServerConfig(*settings());
    }
    void cleanup() { Clock::set({}); }

    void whatACardOpens_data()
    {
        QTest::addColumn<QList<PlayVideoInfoModel>>("played");
        QTest::addColumn<std::shared_ptr<TemplateData>>("tapped");
        QTest::addColumn<int>("opens");
        using Plays = QList<PlayVideoInfoModel>;
        const auto row = [](const char *name, const Plays &played, const std::shared_ptr<TemplateData> &tapped, int opens) {
            QTest::newRow(name) << played << tapped << opens;
        };
        row("never played", {}, card({1, 2}), 590);
        row("left unfinished", {episode(4, false, "505")}, card({5}), 504);
        row("another category", {episode(4, false)}, card({5}, 7), 590);
        row("finished, in a category that stays", {episode(4, true, "505")}, card({5}, 1), 590);
        row("finished: the next one known then", {episode(4, true, "577")}, card({5}), 577);
        row("finished: the next one listed", {episode(4)}, card({3, 5, 6}), 505);
        row("finished, no list", {episode(4)}, card({}), 590);
        row("the next one isn't listed, newer ones are", {episode(4)}, card({6, 7}), 506);
        row("nothing newer is listed", {episode(4)}, card({1, 2}), 590);
        row("positions as texts", {episode(9)}, card({"8", "10"}), 510);
        row("the tenth is newer than the eighth", {episode(8)}, card({"7", "10"}), 507);
        row("the ninth is older than the tenth", {episode(10)}, card({"8", "9"}), 590);
        row("the latest play counts", {episode(2, false, {}, 100), episode(6, false, {}, 200)}, card({}), 506);
        const auto plain = card({});
        plain->updateList = QVariant(QVariantList{QVariantMap{{"index", 6}, {"videoId", "506"}}, QVariantMap{{"index", 5}, {"videoId", "505"}}});
        row("listed as dictionaries", {episode(4)}, plain, 505);
        const auto clip = card({5});
        clip->isFormal = false;
        row("no full episode", {episode(4)}, clip, 590);
        const auto film = card({});
        film->cid = {};
        PlayVideoInfoModel other = episode(4, false);
        other.cid = {};
        row("films outside any series", {other}, film, 590);
    }
    void whatACardOpens()
    {
        QFETCH(QList<PlayVideoInfoModel>, played);
        QFETCH(std::shared_ptr<TemplateData>, tapped);
        for (const PlayVideoInfoModel &play : played)
            QVERIFY(policy.storeVideoPlayRecord(play));
        OrvoPlayerUtils &player = OrvoPlayerUtils::shareInstance();
        db.close();                                     // as if started again
        QTEST(int(player.applyAnthologyPolicy(*tapped)), "opens");
        QCOMPARE(player.isFormal, flag(tapped->isFormal));
    }

    void switchedOffACardOpensItsOwnVideo()
    {
        QVERIFY(policy.storeVideoPlayRecord(episode(4, false)));
        OrvoPlayerUtils &player = OrvoPlayerUtils::shareInstance();
        QCOMPARE(player.applyAnthologyPolicy(*card({5})), 504);
        for (const QVariantMap &change : QList<QVariantMap>{{{"status", 0}}, {{"switcher", QVariant()}}}) {
            policy.loadWithServerConfig(*settings(change));
            player.isFormal = false;
            QCOMPARE(player.applyAnthologyPolicy(*card({5})), 590);
            QVERIFY(player.isFormal);
        }
        policy.loadWithServerConfig(*settings({{"applyTypes", QVariant()}}));   // what was covered stays so
        QCOMPARE(player.applyAnthologyPolicy(*card({5})), 504);
        QVERIFY(policy.enableApplyPolicyScope(6, 3) && !policy.enableApplyPolicyScope(3, 3) && !policy.enableApplyPolicyScope(4, 7));
    }

    void oneRowAnEpisodeAndOneASeries()
    {
        QVERIFY(policy.storeVideoPlayRecord(episode(1)));
        QVERIFY(policy.storeVideoPlayRecord(episode(2)));
        QVERIFY(policy.storeVideoPlayRecord(episode(2, false, "503", 300)));
        QCOMPARE(count("tb_playrecord"), 2);
        QCOMPARE(count("tb_collectioninfo"), 1);
        const PlayVideoInfo series = AnthologyQuery::queryLocalPlayVideoInfoByCurrentPlayCid("50");
        QCOMPARE(text(series->currentAnthologyVideoId) + text(series->nextAnthologyVideoId), "502503");
        QCOMPARE(text(series->picUrl), "series.jpg");   // the series' columns win
        const PlayVideoInfo played = AnthologyQuery::queryLocalPlayRecordByVideoId("502");
        QCOMPARE(text(played->picUrl), "episode.jpg");
        QCOMPARE(integer(played->timestamp), 300);
        QVERIFY(!AnthologyQuery::queryLocalPlayRecordByVideoId("504"));
        QVERIFY(!AnthologyQuery::queryLocalPlayVideoInfoByCurrentPlayCid("51")->videoId.isValid());
        const PlayVideoInfo found = policy.queryRecordByVideoId("502");
        QVERIFY(found->videoId.isValid() && found->videoId.isNull());  // a row, but not of an episode

        // Ids are values, whatever they hold.
        QVERIFY(!AnthologyQuery::queryLocalPlayRecordByVideoId("0 or 1=1"));
        PlayVideoInfoModel hostile = episode(3);
        hostile.videoName = hostile.cid = "'); DROP TABLE tb_playrecord; --";
        QVERIFY(policy.storeVideoPlayRecord(hostile));
        QCOMPARE(count("tb_playrecord"), 3);
    }

    void neitherRowWithoutTheOther()
    {
        QVERIFY(policy.storeVideoPlayRecord(episode(1)));
        QVERIFY(!AnthologyStore::storePlayVideoRecord(episode(1, false)));      // known already
        db.execute("CREATE TRIGGER full BEFORE INSERT ON tb_collectioninfo BEGIN SELECT RAISE(ABORT, 'full'); END");
        QVERIFY(!policy.storeVideoPlayRecord(episode(2)));
        QVERIFY(!policy.storeVideoPlayRecord(episode(1, false, {}, 999)));
        db.execute("DROP TRIGGER full");
        QCOMPARE(count("tb_playrecord"), 1);
        QCOMPARE(integer(AnthologyQuery::queryLocalPlayRecordByVideoId("501")->timestamp), 100);
    }

    void oldEpisodesArePruned()
    {
        double now = 1e9;
        Clock::set([&now] { return now; });
        UserDefaults::remove("latestClearAnthology");
        for (int index = 1; index <= 5; ++index)
            QVERIFY(policy.storeVideoPlayRecord(episode(index, true, {}, 1000 - index)));
        for (const QVariant &noCount : QVariantList{QVariant(), "many", QVariantList{1}, -1})
            QVERIFY(!policy.cleanPlayRecordWithMaxCount(noCount, 7));
        QVERIFY(!policy.cleanPlayRecordWithMaxCount(100, 7));
        QCOMPARE(number(UserDefaults::value("latestClearAnthology")), now);    // although nothing had to go
        now += 6 * 86400;
        QVERIFY(!policy.cleanPlayRecordWithMaxCount(3, 7));
        now += 86400;
        QVERIFY(policy.cleanPlayRecordWithMaxCount(3, 7));
        QCOMPARE(count("tb_playrecord"), 3);
        QVERIFY(!AnthologyQuery::queryLocalPlayRecordByVideoId("505") && !AnthologyQuery::queryLocalPlayRecordByVideoId("504"));
        QCOMPARE(count("tb_collectioninfo"), 1);
        QVERIFY(AnthologyDelete::deletePlayRecordWithMaxCount(10, 3));
        QCOMPARE(count("tb_playrecord"), 3);
    }
};

QTEST_GUILESS_MAIN(AnthologyPolicyTest)
#include "t_anthologypolicy.moc"
