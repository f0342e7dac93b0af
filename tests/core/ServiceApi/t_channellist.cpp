/*
 * The executable plays two parts. Run normally it is the test; run with the marker text and a home
 * folder it acts as one start of the application, prints the tabs and ends. The test saves lists
 * into the home folder and then starts itself again, so that what counts is what reached the disk
 * and not what is still in memory. The steps of the long test build on one another, each starting
 * from the lists the previous one left.
 */
#include "Answers.h"
#include "NetworkModel/JsonDataCache.h"
#include "ServiceApi/ChannelList.h"
#include "TestService.h"
#include "platform/Bundle.h"
#include "platform/Folders.h"
#include "platform/UserDefaults.h"
#include <QJsonArray>

static const QString program = QStringLiteral("channels after a start");

// One start of the application and its leaving for the background: the tabs, and whether they are to be rebuilt.
static QString started()
{
    // The merge comes before the names are read, because it changes the list that
    // defaultChannelList returns.
    if (ChannelList::checkManageChannelData())
        ChannelListManage::singleton().manageChannelData();
    QStringList names;
    for (const QVariant &item : ChannelList::defaultChannelList()->lockedChannelData()->copy())
        names << text(record<ChannelItem>(item)->channelName);
    const QString needsUpdate = text(UserDefaults::value(QStringLiteral("ChannelIsNeedUpdate")));
    return names.join(u' ') + (needsUpdate.isEmpty() ? QString() : QStringLiteral(", rebuild"));
}

// The viewer's list over several starts, each a process of its own.
class ChannelListTest : public QObject, Answers
{
    Q_OBJECT
    TestHome home;
    TestService service;

    static QString restarted()
    {
        QProcess process;
        // Messages of the child go to the error output of the parent, so standard output holds
        // nothing but the tabs.
        process.setProcessChannelMode(QProcess::ForwardedErrorChannel);
        // The home folder is handed over so that the child works on the same saved files.
        process.start(QCoreApplication::applicationFilePath(), {program, Folders::home()});
        // A child that does not finish within the default thirty seconds, or exits with another
        // code than 0, gives the text "failed", which then shows up in the caller's comparison.
        return process.waitForFinished() && process.exitCode() == 0 ? QString::fromUtf8(process.readAllStandardOutput()) : "failed";
    }
    void receive(const QJsonValue &version)
    {
        service.set({{"/v1/channel/getList", QJsonObject{{"values", QJsonObject{{"data.versionCode", version}}}}}});
        const auto received = reply<ChannelList>(ChannelList::buildOperation());
        // A failed check leaves only this helper, so an invalid list is not saved, but the calling
        // test goes on.
        QVERIFY(received->isValid());
        ChannelList::saveChannelData(received);
    }

private slots:
    void initTestCase() { Bundle::setService(service.url()); }

    void nothingIsKeptOfAnEmptyList()
    {
        // Without resources there is still a list, only an empty one, and saving it must leave
        // nothing for checkManageChannelData to find. The path is put back because the next test
        // needs the built-in tabs.
        const QString resources = Bundle::path();
        Bundle::setPath("/nowhere");
        QVERIFY(ChannelList::defaultChannelList());
        QCOMPARE(ChannelList::defaultChannelList()->lockedChannelData()->count(), 0);
        ChannelList::saveManageChannelData(ChannelList::defaultChannelList());
        QVERIFY(!ChannelList::checkManageChannelData());
        Bundle::setPath(resources);
    }

    void theViewersOrderHoldsUntilANewVersion()
    {
        const auto list = ChannelList::defaultChannelList();
        const SafeArrayPtr tabs = list->lockedChannelData();
        QCOMPARE(tabs->count(), 6);
        QCOMPARE(list->normalChannelData()->count(), 0);
        // The first tab is fixed, while the sixth may be moved, as happens below.
        QVERIFY(!flag(record<ChannelItem>(tabs->objectAtIndex(0))->isAllowEdit) && flag(record<ChannelItem>(tabs->objectAtIndex(5))->isAllowEdit));
        // The list on disk has four further channels, though the default list shows none of them.
        const auto sent = record<ChannelList>(JsonDataCache::singleton().loadFromDiskWithKey("channellist.json"));
        QCOMPARE(sent->normalChannelData()->count(), 4);
        // Retried for a while, since the viewer's saved list need not be there at once.
        QTRY_VERIFY(ChannelList::checkManageChannelData());
        QCOMPARE(restarted(), "精选 电视剧 电影 综艺 直播 少儿");

        // The item is held in last while it is out of the array. Going from index 5 to 2 puts 少儿
        // between 电视剧 and 电影.
        const QVariant last = tabs->objectAtIndex(5);
        tabs->removeObject(last);
        tabs->insertObject(last, 2);
        ChannelList::saveManageChannelData(list);
        QVERIFY(Folders::isExcludedFromBackup(Folders::documents() + "/ManangeChannel.json"));
        const QString changed = "精选 电视剧 少儿 电影 综艺 直播";
        QCOMPARE(restarted(), changed);

        for (const QJsonValue &version : {QJsonValue("0"), QJsonValue(QJsonArray{1})}) {   // the one it has, and none at all
            receive(version);
            QCOMPARE(restarted(), changed);
        }
        // The first list of the service undoes the order, but shows nothing that was hidden meanwhile.
        const auto hidden = record<ChannelItem>(tabs->objectAtIndex(4));
        tabs->removeObject(objectOf(hidden));
        list->dataRecord()->normalChannel = QList{hidden};
        ChannelList::saveManageChannelData(list);
        receive("1");
        QCOMPARE(restarted(), "精选 电视剧 电影 直播 少儿, rebuild");
        // With version 1 already merged by the child before, the next version does bring 综艺 back.
        receive("2");
        QCOMPARE(restarted(), "精选 电视剧 电影 综艺 直播 少儿, rebuild");

        // Those that hold the list see the change as well, and every later leave writes it again.
        ChannelListManage::singleton().manageChannelData();
        // list was fetched at the start of the test and not again, so the merge must have altered
        // that same object. This process merges for the first time, so 综艺 stays hidden here and 少儿
        // is at index 4, not 5.
        QCOMPARE(text(list->dataRecord()->versionCode), "2");
        QCOMPARE(text(record<ChannelItem>(list->lockedChannelData()->objectAtIndex(4))->channelName), "少儿");
        // The setting is removed first, so finding it again proves that merging the same version
        // once more writes it.
        UserDefaults::remove("ChannelIsNeedUpdate");
        ChannelListManage::singleton().manageChannelData();
        QVERIFY(flag(UserDefaults::value("ChannelIsNeedUpdate")));
    }

    void itemsAreEqualByWhatTheyOpen()
    {
        ChannelItem one;
        one.channelId = "3";
        one.channelName = one.iconUrl = one.hasMore = one.type = "a";
        ChannelItem other = one;
        // An id of 3 equals "3", and subIconUrl plays no part in the comparison.
        other.channelId = 3;
        other.subIconUrl = "badge";
        QVERIFY(one == other);
        const auto copyOf = [](const ChannelItem &item) { return objectOf(std::make_shared<ChannelItem>(item)); };
        // The array holds a plain number, an empty item and two equal ones. The first match for
        // other is therefore index 2, past two elements of other kinds, and removal takes both
        // equal items, leaving 2.
        YRSafeMutableArray list({3, copyOf({}), copyOf(one), copyOf(one)});
        QCOMPARE(list.indexOfObject(copyOf(other)), 2);
        list.removeObject(copyOf(other));
        QCOMPARE(list.count(), 2);
        // A differing libId alone makes items unequal.
        other.libId = 1;
        QVERIFY(!(one == other));
        other = one;
        // Two separate items without a type are unequal even if all else agrees, yet an item still
        // equals itself.
        one.type = other.type = {};
        QVERIFY(!(one == other) && one == one);
    }
};

int main(int argc, char **argv)
{
    QCoreApplication application(argc, argv);
    if (argc == 3 && application.arguments()[1] == program) {
        // The home folder must be set before started reads any saved list or setting.
        Folders::setHome(application.arguments()[2]);
        std::fputs(started().toUtf8().constData(), stdout);
        return 0;
    }
    ChannelListTest test;
    return QTest::qExec(&test, argc, argv);
}
#include "t_channellist.moc"
