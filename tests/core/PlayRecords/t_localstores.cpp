/*
 * Checks the stores for play records, favourites, watched times and older download lists, mostly
 * by writing with one store object and reading with a second. The saved file links the two, and
 * init() puts a new TestHome under every test. keys() turns a range of a store into one string, so
 * that order, duplicates and limits show in a single comparison. Later tests shorten files, run
 * out of file descriptors or fix the clock, then look at what a store keeps, reports or refuses to
 * save. The red point test works on the singletons instead.
 */
#include "unused/core/LegacyStores.h"
#include "unused/core/RedPoints.h"
#include "DownloadModel/FileModel.h"
#include "PlayRecords/LocalStores.h"
#include "ServiceApi/ChannelList.h"
#include "Shortages.h"
#include "TestService.h"
#include "platform/Bundle.h"
#include "platform/Bus.h"
#include "platform/Clock.h"
#include "platform/Folders.h"
#include "platform/UserDefaults.h"
#include <QtTest>

// The title and isEnd are set so that a record read back can be told from a blank one: play(3) has
// the title 第3集.
static std::shared_ptr<UserPlayRecordVideo> play(int videoId)
{
    auto record = std::make_shared<UserPlayRecordVideo>();
    record->videoId = videoId;
    record->title = QStringLiteral("第%1集").arg(videoId);
    record->isEnd = true;
    return record;
}

static std::shared_ptr<UserFavoritesData> favourite(int videoId)
{
    auto record = std::make_shared<UserFavoritesData>();
    record->videoId = videoId;
    return record;
}

// Joins the keys in store order with blanks between them; an empty range gives an empty string.
// The default range stops before index 10, so of a longer store just the first ten show.
static QString keys(const auto &store, int start = 0, int end = 10)
{
    QStringList all;
    for (const auto &record : store.getObjectsByStartPos(start, end))
        all << record->key();
    return all.join(u' ');
}

// Each store object is made as at the start of the application.
class LocalStoresTest : public QObject
{
    Q_OBJECT
    std::unique_ptr<TestHome> home;
private slots:
    // Runs before every test function and every data row. The new TestHome is built before the
    // assignment destroys the previous one.
    void init() { home = std::make_unique<TestHome>(); }
    // Drops the clock function set by whenAFavouriteWasAdded, so that its fixed time doesn't reach
    // another row or test.
    void cleanup() { Clock::set({}); }

    void recordsSurviveARestart()
    {
        ZodeRIPlayRecords played;
        for (const int id : {1, 2, 3, 1})
            played.addRecord(play(id));
        QCOMPARE(keys(played), "2 3 1");                // seen again: the newest
        const QVariant saved = played.objectAtKey("3")->saveTime;
        // Seconds since 1970 passed 1e9 in 2001, so this tells a real time from zero or an empty
        // value.
        QVERIFY(number(saved) > 1e9);
        QVERIFY(played.save());
        played.clear();                                 // not saved

        // Reads what save() wrote. If clear() wrote to the file too, this store would come up
        // empty.
        ZodeRIPlayRecords again;
        QCOMPARE(keys(again), "2 3 1");
        const auto stored = again.objectAtKey("3");
        QCOMPARE(stored->title, QVariant("第3集"));
        QCOMPARE(stored->isEnd, QVariant(true));
        QCOMPARE(stored->saveTime, saved);
        // addRecord() fills saveTime but not time, and a field that was never set must come back
        // as invalid, not as empty text.
        QVERIFY(!stored->time.isValid());
        QVERIFY(again.isRecorded("3") && !again.isRecorded("4") && !again.objectAtKey("4"));
        // Of "2 3 1", indexes 1 and 2 hold 3 and 1; index 3 is not included.
        QCOMPARE(keys(again, 1, 3), "3 1");             // the end is an index
        // A start just past the last record and a negative start both give nothing, rather than
        // being moved into range.
        QCOMPARE(keys(again, 3, 9) + keys(again, -1, 9), "");
        // Traced from "2 3 1": without 3 it is "2 1", index 0 then takes the 2, and the unknown
        // key 7 must change nothing.
        again.removeObject(play(3));                    // a copy from elsewhere will do
        again.removeAtIndex(0);
        again.removeRecord("7");
        QCOMPARE(keys(again), "1");
    }

    // Each tag is the name a class is archived under, and the column lists its field names. A
    // renamed class or field has to be noticed here, because files already written hold these
    // names.
    void whatIsStoredKeepsItsName_data()
    {
        QTest::addColumn<QString>("fields");
        QTest::newRow("UserPlayRecordVideo") << "duration from image isEnd playTime saveTime time title videoId";
        QTest::newRow("UserFavoritesData") << "favoriteTime image name videoId";
        QTest::newRow("FileModel")
            << "MD5 _selectIndex _selectName _typeId categoryId collectionId collectionImage collectionName createTime domainsArr "
               "dotShowed error fileDefine fileID fileName fileReceivedData fileReceivedSize fileSize fileType fileURL fileimage "
               "isDownloading isFinished isFirstReceived playbackTime rootid targetPath tempPath time totalTime willDownloading";
        QTest::newRow("ChannelList") << "data err_code err_msg";
        QTest::newRow("ChannelData") << "lockedChannel normalChannel versionCode";
        QTest::newRow("ChannelItem") << "channelId channelName hasMore iconUrl isAllowEdit isSubIcon libId subIconUrl type";
    }

    // Under another one, what viewers have would be lost with the next release.
    void whatIsStoredKeepsItsName()
    {
        // Poses as the class named by the current row: it writes that name and the listed fields
        // without using the real class. Nothing is decoded into it, so decode() is empty.
        struct Stored : Archivable
        {
            QVariantMap fields;
            QByteArray archiveName() const override { return QTest::currentDataTag(); }
            QVariantMap encoded() const override { return fields; }
            void decode(const QVariantMap &) override {}
        };
        QFETCH(QString, fields);
        const auto stored = std::make_shared<Stored>();
        // Every field gets the same value, so the comparison at the end depends on the names
        // alone.
        for (const QString &name : fields.split(u' '))
            stored->fields[name] = "x";
        const auto bytes = Archive::bytes(QVariant::fromValue(ArchivablePtr(stored)));
        const auto read = Archive::value(bytes.value());
        QVERIFY(read);
        // What was read is written once more. A field name lost or changed on the way would make
        // the bytes differ.
        QCOMPARE(Archive::bytes(*read), bytes);
    }

    // Unlike a play record, which moves to the end when added again, a favourite keeps its first
    // position: 1, 2, 1 stays "1 2".
    void aFavouriteKeepsItsPlace()
    {
        ZodeRIMyFavorites liked;
        for (const int id : {1, 2, 1})
            liked.addFavorite(favourite(id));
        QCOMPARE(keys(liked), "1 2");
        QVERIFY(liked.save());
        ZodeRIMyFavorites again;
        QVERIFY(again.isFavorited("2"));
        again.removeFavorite("2");
        QVERIFY(!again.isFavorited("2") && again.count() == 1);
    }

    void theOldestGoWhenThereAreTooMany()
    {
        ZodeRIPlayRecords played;
        // Two more than the 1000 that are kept, so 1 and 2 go and 3 is the oldest left. The store
        // that saved has dropped them as well, not just its file.
        for (int id = 1; id <= 1002; ++id)
            played.addRecord(play(id));
        QVERIFY(played.save());
        QVERIFY(!played.isRecorded("2") && played.isRecorded("3"));
        QCOMPARE(ZodeRIPlayRecords().count(), 1000);

        ZodeRIWatchedStartTimes watched;
        QDir(Folders::documents()).removeRecursively(); // a time that can't be written isn't lost
        // Writes 1001 times, from 2000 down to 1000. Video 2000 is therefore the oldest by order
        // of writing although its id is the highest, so a store that went by id would fail below.
        for (int id = 2000; id > 999; --id)
            watched.setWatched(id, id);
        QVERIFY(!watched.save());
        // The folder must be back before the two writes that follow, as the next store reads their
        // result from disk.
        QVERIFY(QDir(Folders::documents()).exists());
        watched.setWatched(2000, 5);                    // written again: no longer the oldest
        // Besides 2000 and 1 there are the thousand ids from 1999 down to 1000, which makes 1002.
        // The two oldest, 1999 and 1998, have to go, and 1997 stays.
        watched.setWatched(1, 1.5);
        const ZodeRIWatchedStartTimes again;
        QCOMPARE(again.startTimeForVideoId(2000), 5.);
        QCOMPARE(again.startTimeForVideoId("1"), 1.5);
        // A video without an entry starts at 0, so a sum of 0 shows that both are gone.
        QCOMPARE(again.startTimeForVideoId(1999) + again.startTimeForVideoId(1998), 0.);
        QCOMPARE(again.startTimeForVideoId(1997), 1997.);
        // An empty id must not become an entry that later lookups with an empty id would find.
        watched.setWatched({}, 7);
        QCOMPARE(watched.startTimeForVideoId({}), 0.);
    }

    void aDamagedFileIsKeptAsideAndReported_data()
    {
        QTest::addColumn<QString>("name");
        for (const char *name : {"PlayRecords3.db", "Favorites3.db", "Watched.db"})
            QTest::newRow(name) << name;
    }
    void aDamagedFileIsKeptAsideAndReported()
    {
        QFETCH(QString, name);
        ZodeRIPlayRecords played;
        ZodeRIMyFavorites liked;
        played.addRecord(play(1));
        liked.addFavorite(favourite(1));
        QVERIFY(played.save() && liked.save());
        // setWatched() writes the file by itself, so this temporary store needs no save().
        ZodeRIWatchedStartTimes().setWatched(1, 60);
        const QString path = Folders::documents() + u'/' + name;
        QFile file(path);
        // Cuts the last three bytes of the file named by the row; the other two files stay whole.
        QVERIFY(file.resize(file.size() - 3));

        QList<QVariantMap> failures;
        QObject listener;
        Bus::subscribe(&listener, "StatisticsModelRecordNotification", [&](const QVariantMap &record) { failures << record; });
        // New stores read all three files. Whole, they would give 1 + 1 + 60 = 62, so losing one
        // record leaves 61 and losing the watched time leaves 2.
        const int left = ZodeRIPlayRecords().count() + ZodeRIMyFavorites().count() + int(ZodeRIWatchedStartTimes().startTimeForVideoId(1));
        QCOMPARE(left, name == "Watched.db" ? 2 : 61);
        // Three files were read, but just the damaged one may be reported, and once.
        QCOMPARE(failures.size(), 1);
        QCOMPARE(failures[0].value("error_code"), "03.");
        QCOMPARE(failures[0].value("use_sync"), "0");
        const QString detail = failures[0].value("error_detail").toString();
        QVERIFY2(detail.startsWith("reason:") && detail.endsWith("____track:" + path), qPrintable(detail));
        // The damaged file is moved to a new name, which leaves the old name free for the next
        // save.
        QVERIFY(!file.exists() && QFile::exists(path + ".damaged"));
    }

    void aFileThatCannotBeOpenedIsNotSavedOver()
    {
        ZodeRIPlayRecords before;
        before.addRecord(play(1));
        QVERIFY(before.save());
        // The store is made while no file can be opened, and is handed out so that it outlives the
        // shortage.
        const auto blind = during<NoDescriptors>([] { return std::make_unique<ZodeRIPlayRecords>(); });
        QCOMPARE(blind->count(), 0);
        // Files can be opened again by now, so the store has to remember that its reading failed.
        // Saving its empty list would wipe out the record from before.
        QVERIFY(!blind->save());
        QCOMPARE(ZodeRIPlayRecords().count(), 1);
    }

    void theRedPointGoesWhenAllWasSeen()
    {
        QVERIFY(!RedPoints::isShowUserPoint());
        // The red point follows the singletons, so a record added to a local store would not do
        // here.
        ZodeRIPlayRecords::singleton().addRecord(play(1));
        QVERIFY(RedPoints::isShowUserPoint());
        // Marks the play records as seen without removing any. Favourites have a mark of their
        // own, which is why the point returns below.
        RedPoints::savePlayRecordsClick();
        QVERIFY(!RedPoints::isShowUserPoint());
        ZodeRIMyFavorites::singleton().addFavorite(favourite(1));
        QVERIFY(RedPoints::isShowUserPoint());
        RedPoints::saveUserFavoritesClick();
        QVERIFY(!RedPoints::isShowUserPoint());

        // An empty version and the running one both ask for the point, and another version such as
        // 0.1 does not. Once a value is stored under the tag, the answer is no even for the empty
        // version.
        QVERIFY(RedPoints::isNeedAddRedPointWithCompareVersion({}, "new.tag"));
        QVERIFY(RedPoints::isNeedAddRedPointWithCompareVersion(Bundle::shortVersion(), "new.tag"));
        QVERIFY(!RedPoints::isNeedAddRedPointWithCompareVersion("0.1", "new.tag"));
        UserDefaults::set("new.tag", 1);
        QVERIFY(!RedPoints::isNeedAddRedPointWithCompareVersion({}, "new.tag"));
    }

    void filesOfEarlierReleases()
    {
        PadDownloading loading;
        PadDownloaded loaded;
        // Mixes two record types in one list. The second play(1) has a key that is already there,
        // so two entries remain.
        loading.setArrayObject({play(1), favourite(2), play(1)});
        loaded.addObject(play(3));
        QVERIFY(loading.save() && loaded.save());
        QCOMPARE(keys(PadDownloading()) + u'|' + keys(PadDownloaded()), "1 2|3");
        // Picks by type: favourite(2) counts and play(1) does not.
        QCOMPARE(PadDownloading().getDataWithType<UserFavoritesData>().size(), 1);
        ZodeRIWathedSerieEpsions episodes;
        episodes.addWatched("7");
        QVERIFY(episodes.save());
        QVERIFY(ZodeRIWathedSerieEpsions().isWatched("7") && !ZodeRIWathedSerieEpsions().isWatched("8"));
    }

    void whenAFavouriteWasAdded_data()
    {
        QTest::addColumn<double>("ago");
        QTest::addColumn<QString>("shown");
        // Less than a minute, even a negative age, counts as one minute. Above that the value is
        // cut, not rounded: 3599.9 / 60 gives 59 and 86399 / 3600 gives 23. From 86400 seconds on,
        // the date itself is shown.
        QTest::newRow("in the future") << -5e9 << "1分钟前";
        QTest::newRow("half a minute") << 30. << "1分钟前";
        QTest::newRow("almost an hour") << 3599.9 << "59分钟前";
        QTest::newRow("an hour") << 3600. << "1小时前";
        QTest::newRow("almost a day") << 86399. << "23小时前";
        QTest::newRow("a day") << 86400. << "2016-11-14 12:00";
    }
    void whenAFavouriteWasAdded()
    {
        QFETCH(double, ago);
        // Built from local time, so the expected dates hold in whichever time zone the test runs.
        const double now = double(QDateTime(QDate(2016, 11, 15), QTime(12, 0)).toSecsSinceEpoch());
        Clock::set([now] { return now; });
        // A new favourite takes its time from Clock when it is made, so the clock has to be set
        // first.
        QCOMPARE(favourite(1)->favoriteTime, QVariant("2016-11-15 12:00"));
        const auto liked = favourite(1);
        // Replaces the date text with seconds as text. The 'f' format matters: the default one
        // would shorten the number to six digits with an exponent and lose the minutes.
        liked->favoriteTime = QString::number(now - ago, 'f', 6);
        QTEST(liked->returnUploadTime(), "shown");
    }
};

QTEST_GUILESS_MAIN(LocalStoresTest)
#include "t_localstores.moc"
