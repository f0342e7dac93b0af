#include "DownloadModel/DownloadModel.h"
#include "FaceWindow.h"
#include "MoviePlayerView/VODPlayer/Anthology/Chooser/AllAnthologyView.h"
#include "unused/app/EpisodeButton.h"
#include "NetworkModel/RIVONetworkManager.h"
#include "OfflinePages/PhoneDownloadHandler.h"
#include "ServiceApi/ApplicationConfig.h"
#include "ServiceApi/Videos.h"
#include "TestService.h"
#include "UIHelpper/Alerts/AlertView.h"
#include "UIHelpper/Alerts/Toast.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "UIHelpper/Pages/BaseViewController.h"
#include "UIHelpper/Ways.h"
#include "platform/Bundle.h"
#include "platform/NotificationCenter.h"
#include "platform/RunLoop.h"

static const QString downloadList = "/v1/VOD/DownloadList";

class t_chooser : public QObject
{
    Q_OBJECT
    TestHome home;
    TestService service;
    QList<QVariantMap> reports;
    int membershipsWanted = 0;

    template<typename Condition> static bool comesTo(Condition condition)
    {
        return QTest::qWaitFor([&] { return condition() || (DelayedCalls::elapse(0.5), false); }, 30000);
    }
    AllAnthologyView *open(qint64 videoId, int page = 1)
    {
        const QVariantMap parameters{{"videoId", QString::number(videoId)}, {"downloadType", "1"}, {"pageCount", QString::number(page)}};
        AllAnthologyView::open({videoId, {}, parameters, true, page, [this] { ++membershipsWanted; }});
        AllAnthologyView *const chooser = AllAnthologyView::current();
        return comesTo([&] { return !chooser->isLoading; }) ? chooser : nullptr;
    }
    static AlertView *alert() { return qobject_cast<AlertView *>(KeyWindow::shared().topView()); }
    // What the alert on top says; it is gone afterwards.
    static QString answer(int button)
    {
        const QPointer<AlertView> asking = alert();
        if (!asking)
            return "no alert";
        const QString said = asking->title.value() + '|' + asking->message.value();
        asking->clickButtonAtIndex(button);
        return comesTo([&] { return !asking; }) ? said : "it stays";
    }
    static void setNetwork(Surroundings::Network network)
    {
        Surroundings::phone().setNetwork(network);
        RIVONetworkManager::shareInstance()->updateInterfaceWithReachability();
        QCoreApplication::processEvents();
    }

private slots:
    void initTestCase()
    {
        Bundle::setService(service.url());
        ApplicationConfig::configApplicationType("zoderi.iphone");
        setNetwork(Surroundings::WiFi);
        PhoneDownloadHandler::singleton().setupNotificationHandler();
        NotificationCenter::observe(this, "DownloadStatisticsNotification", [this](auto &notice) { reports << notice.object.toMap(); });
    }
    void init()
    {
        service.set({});
        service.set({{"/media/*", QJsonObject{{"stall", 500000}, {"rate", 0}}}});
        reports.clear();
        membershipsWanted = 0;
    }
    void cleanup()
    {
        AllAnthologyView::close();
        for (const FileModelPtr &record : DownloadList::singleton().array())
            DownloadModel::sharedModel().deleteRequest(record, false);
        setNetwork(Surroundings::WiFi);
        QTRY_VERIFY(!OrvoPlayerUtils::shareInstance().isRotateLock());
    }

    void showsWhatBecomesOfEachDownload()
    {
        FaceWindow window(&KeyWindow::shared());
        AllAnthologyView *const chooser = open(201001);
        QVERIFY(chooser && OrvoPlayerUtils::shareInstance().isRotateLock());
        QCOMPARE(reports.last()["si"], "2010010");
        const auto status = [&](int episode) {
            const QQuickItem *const label = window.shown(QString("status %1").arg(201000 + episode));
            return label ? label->property("text").toString() : "none";
        };
        QCOMPARE(chooser->selectedIndex.value(), 0);
        const auto next = std::make_shared<PhoneVideoInfo>();
        next->videoId = 201002;
        NotificationCenter::post("CommentVC_Update_VideoInfo", objectOf(next));       // it begins while the list is open
        QCOMPARE(chooser->selectedIndex.value(), 1);
        QTRY_VERIFY(window.shown("closeAllEpisodes") && window.shown("closeAllEpisodes")->mapToScene({}).y() == 211);
        QVERIFY(window.tap("definitionChoiceButton"));
        QVERIFY(QTest::qWaitFor([&] { return window.tap("definition 0"); }));
        QTRY_VERIFY(!window.shown("definition 0"));
        QCOMPARE(chooser->definitionChoiceButton.value(), "流畅");
        QCOMPARE(ApplicationConfig::getDownDefine(), 0);

        // A double click is one tap: its second click doesn't ask whether to delete what the first began.
        QTest::mouseDClick(&window, Qt::LeftButton, {}, window.shown("chooser row 201001")->mapToScene({50, 20}).toPoint());
        QVERIFY(!alert() && window.tap("chooser row 201002"));
        QCOMPARE(toastOn(&KeyWindow::shared()), "开始缓存!");
        QCOMPARE(chooser->downloadingCount.value(), 2);
        const FileModelPtr record = DownloadList::singleton().objectAtKey("201001");
        QCOMPARE(text(record->fileName) + text(record->fileDefine) + text(record->typeId), "青石巷 第1集.MP401");
        QVERIFY(comesTo([&] { return integer(record->fileReceivedSize) == 500000; }));
        QCOMPARE(status(1), QString::number(qRound(5e7 / number(record->fileSize))) + '%');
        QCOMPARE(status(2) + status(3), "等待none");

        service.set({{"/media/*", QJsonObject{{"status", 404}}}});
        chooser->didSelectRow(0);
        KeyWindow::shared().goBack();                   // a key is no "删除"
        QTRY_VERIFY(!alert());
        QCOMPARE(chooser->downloadingCount.value(), 2);
        chooser->didSelectRow(0);
        QCOMPARE(answer(0), "提示|是否删除该缓存任务?");
        QVERIFY(comesTo([&] { return status(2) == "失败"; }));
        QCOMPARE(status(1) + toastOn(&KeyWindow::shared()), "none缓存错误 ");

        service.set({{"/media/*", QJsonObject{{"rate", 0}}}});
        chooser->didSelectRow(1);
        QCOMPARE(answer(1), "提示|是否重新缓存该视频?");
        QVERIFY(comesTo([&] { return status(2) == "已缓存"; }));
        QCOMPARE(toastOn(&KeyWindow::shared()), "青石巷 第2集 缓存完成");
        FinishList::singleton().objectAtKey("201002")->error = true;      // it didn't play
        chooser->didSelectRow(1);
        QCOMPARE(answer(1), "提示|是否重新缓存该视频?");
        QVERIFY(comesTo([&] { return status(2) == "已缓存"; }));
        const QString file = text(FinishList::singleton().objectAtKey("201002")->targetPath);
        chooser->didSelectRow(1);
        answer(0);
        QVERIFY(status(2) == "none" && !QFile::exists(file));
    }

    void deletesTheEpisodeItAskedAbout()
    {
        AllAnthologyView *const chooser = open(201031, 2);
        chooser->didSelectRow(0);
        chooser->didSelectRow(1);
        chooser->didSelectRow(1);
        chooser->topRefreshView->didPull(1);
        QTRY_COMPARE(chooser->videoList->rowCount(), 47);
        QCOMPARE(chooser->selectedIndex.value(), 30);
        answer(0);
        QCOMPARE(DownloadList::singleton().count(), 1);
        QVERIFY(DownloadList::singleton().isDownloadData("201031"));
    }

    void asksForAFailedPageAgain()
    {
        AllAnthologyView *const chooser = open(201001);
        service.clearLog();
        service.set({{downloadList, QJsonObject{{"status", 500}, {"times", 1}}}});
        for (const int rows : {30, 47, 47, 47}) {
            chooser->topRefreshView->didPull(1);
            chooser->bottomRefreshView->didPullBegin();
            chooser->bottomRefreshView->didPull(1);
            QTRY_VERIFY(chooser->bottomRefreshView->isHide());
            QCOMPARE(chooser->videoList->rowCount(), rows);
        }
        QString pages;
        for (const QJsonObject &request : service.log(downloadList))
            pages += QUrlQuery(request["query"].toString()).queryItemValue("pageCount");
        QCOMPARE(pages, "223");
    }

    void saysWhyNot()
    {
        AllAnthologyView *chooser = open(208001);
        chooser->didSelectRow(2);
        QCOMPARE(answer(0), "因版权问题，该视频无法缓存|");
        setNetwork(Surroundings::Cellular);
        chooser->didSelectRow(0);
        QVERIFY(answer(0).startsWith("提示|当前未开启"));
        setNetwork(Surroundings::WiFi);

        service.set({{downloadList, QJsonObject{{"values", QJsonObject{{"data.list.0.downloadUrl.0.url", ""}}}}}});
        ApplicationConfig::saveDownDefine("2");
        chooser = open(203001);
        QCOMPARE(chooser->currentDefinition.value(), 0);
        chooser->didSelectRow(0);
        QCOMPARE(toastOn(&KeyWindow::shared()), "下载地址为空");
        chooser->didChoseDefinition(2);
        QCOMPARE(answer(0), "|高清缓存为会员专享，开通会员即可缓存");
        QCOMPARE(chooser->currentDefinition.value(), 0);
        chooser->didSelectRow(29);
        QCOMPARE(answer(1), "|该视频仅支持会员下载,请开通会员");
        QCOMPARE(membershipsWanted, 1);
        QTRY_VERIFY(!AllAnthologyView::current());
        QCOMPARE(DownloadList::singleton().count(), 0);
    }

    void takesTheFirstEpisodesDefinitionsWhenTheListNamesNone()
    {
        service.set({{downloadList, QJsonObject{{"values", QJsonObject{{"data.definitionList", QJsonValue()}}}}}});
        ApplicationConfig::saveDownDefine("1");
        const AllAnthologyView *const chooser = open(201001);
        QCOMPARE(chooser->definitionChoiceButton.value(), "标清");
        QCOMPARE(chooser->definitionChoices.value().last().toMap()["name"], "流畅");
    }

    void reportsAListThatDoesNotCome()
    {
        QCOMPARE(open(999999)->noPermissionLabel.value(), "视频不存在或已下线");
        QCOMPARE(text(reports.last()["f"]) + ' ' + text(reports.last()["e"]), "0 105000");
        service.set({{downloadList, QJsonObject{{"status", 503}}}});
        const auto failed = open(201001);
        QVERIFY(failed->isEmpty && failed->isLoadFailed);
        QCOMPARE(text(reports.last()["f"]) + ' ' + text(reports.last()["e"]), "-1 101503");

        service.set({});
        FaceWindow window(&KeyWindow::shared());
        QVERIFY(QTest::qWaitFor([&] {                   // once it stands still
            window.tap("noEpisodes");
            return window.shown("chooser row 201001");
        }));
    }

    void opensOnItsOpenersReply()
    {
        Ask<DownloadListOperation> opener;
        opener.ask(DownloadListOperation::getDownloadListByParams({{"videoId", "201001"}, {"pageCount", "1"}}), [&](const auto &list) {
            AllAnthologyView::open({201001, {}, {}, true, 1, {}, false, EpisodeChoice::Reply{opener.operation(), list, {}}});
        }, {});
        QTRY_VERIFY(AllAnthologyView::current());
        QCOMPARE(AllAnthologyView::current()->selectedIndex.value(), -1);
        AllAnthologyView::current()->bottomRefreshView->didPull(1);
        QTRY_COMPARE(AllAnthologyView::current()->videoList->rowCount(), 47);
    }

    void showsTheDownloadsAboveItself()
    {
        QPointer<BaseViewController> page;
        Ways::makeDownloadingList = [&](int) {
            page = new BaseViewController;
            page->setBackButton([&] { page->dismissViewController(); });
            return page.data();
        };
        AllAnthologyView *const chooser = open(201001);
        chooser->clickDownloadManageButton();
        QVERIFY(!page);
        chooser->didSelectRow(0);
        chooser->clickDownloadManageButton();
        QTRY_VERIFY(page && page->appearance() == BaseViewController::Appeared);
        QVERIFY(KeyWindow::shared().topView() != chooser);
        KeyWindow::shared().goBack();
        QTRY_VERIFY(!page);
        QTRY_COMPARE(KeyWindow::shared().topView(), chooser);
    }

    void handsOverAnEpisodeToWatch()
    {
        qint64 chosen = 0;
        AllAnthologyView::open({201002, service.url().resolved(QUrl("/v1/video/episodes")).toString(), {{"videoId", "201002"}, {"pageCount", "1"}}},
                               [&](const EpisodeList::Episode &episode) { chosen = integer(episode->videoId); });
        AllAnthologyView *const chooser = AllAnthologyView::current();
        QTRY_COMPARE(chooser->selectedIndex.value(), 1);
        chooser->didSelectRow(1);
        QVERIFY(!chosen && !chooser->isLeaving);
        chooser->didSelectRow(4);
        QVERIFY(chosen == 201005 && chooser->isLeaving && reports.isEmpty());
    }

    void numberedButtonsFollowTheChoice()
    {
        EpisodeButton blank, first, download;
        first.tag = 1;
        download.tag = 2;
        for (EpisodeButton *button : {&blank, &download})
            button->setIsDownload(true);
        QVERIFY(!blank.isDownload());
        for (const int chosen : {1, 2, EpisodeButton::noEpisode}) {
            NotificationCenter::post("select", chosen);
            QCOMPARE(first.get_isSelected(), chosen == 1);
            QVERIFY(!blank.isSelected && !download.isSelected);
        }
        download.setEnable(1);
        QCOMPARE(download.get_downloadImage(), "choice-iconA");
        download.setEnable(2);
        download.setDownloadStyle(true);
        QCOMPARE(download.get_downloadImage(), "choice-iconB");

        FaceWindow face(&first, {44, 44});
        const QSignalSpy taps(&first, &EpisodeButton::clicked);
        QVERIFY(face.tap("episodeButton") && taps.isEmpty());
        first.setTitle(1);
        QVERIFY(face.tap("episodeButton") && taps.size() == 1);
    }

    void drawsTheSmallLooks()
    {
        QQuickView window;
        prepareLooks(*window.engine());
        QQmlComponent looks(window.engine());
        looks.setData(R"(import QtQuick
            import Zoderi.Looks
            import Zoderi.Unused
            Rectangle {
                width: 300; height: 220
                color: "grey"
                CircleProgressView { width: 100; height: 100; lineWidth: 3; circleColor: "red"; progress: 0.25 }
                DefineButton { x: 120; text: "标清" }
                AnthologyDownloadCell { objectName: "first"; y: 100; width: 300; text: "第1集"; shape: AnthologyDownloadCell.FirstCell }
                AnthologyDownloadCell { objectName: "last"; y: 160; width: 300; text: "第2集"; shape: AnthologyDownloadCell.LastCell; status: 2 }
            })", {});
        QObject *const root = looks.create();
        QVERIFY2(root, qPrintable(looks.errorString()));
        window.setContent({}, nullptr, root);
        window.show();
        const auto isRed = [&](int x, int y) { return window.grabWindow().pixelColor(x, y).green() < 40; };
        QTRY_VERIFY(isRed(83, 16));
        QVERIFY(!isRed(83, 83) && !isRed(16, 16));
        const auto describe = [&](const char *name) {
            const auto *const cell = root->findChild<QQuickItem *>(name);
            return QString("%1 %2 %3 %4").arg(cell->findChild<QQuickItem *>("card")->y()).arg(cell->findChild<QQuickItem *>("lineView")->isVisible())
                .arg(cell->isEnabled()).arg(cell->findChild<QQuickItem *>("statusIcon")->property("name").toString());
        };
        QCOMPARE(describe("first"), "10 1 1 choice-iconD1");
        QCOMPARE(describe("last"), "0 0 0 complete-icon");
        QCOMPARE(root->findChild<QQuickItem *>("side")->property("name"), "definition-side");
    }
};

QTEST_MAIN(t_chooser)
#include "t_chooser.moc"
