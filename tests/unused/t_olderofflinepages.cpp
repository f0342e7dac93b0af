/*
 * Drives the older offline pages through a fake app scene: a container page that holds nothing, a
 * list of running downloads or a list of finished ones, the edit page reached from either list,
 * and a small embedded download view. A test first puts downloads into the shared model, through
 * the scene or as finished samples, then enters the page, taps items by name and compares labels,
 * rows and model states. Holding the downloads must come before starting them where a test needs
 * them unfinished. The scene is reset after each test, because the model and the main controller
 * are shared.
 */
#include "../app/OrvoPlayer/FakeMedia.h"
#include "MoviePlayerView/OfflinePlayer/OfflinePlayerViewController.h"
#include "unused/app/DownloadingView.h"
#include "unused/app/OfflineStoreCompelteTableViewController.h"
#include "unused/app/OfflineStoreDownloadTableViewController.h"
#include "unused/app/OfflineStoreEditTableViewController.h"
#include "unused/app/OfflineStoreViewController.h"
#include "../app/OfflinePages/OfflineScene.h"

using SampleDownloads::finished;
using Container = OfflineStoreViewController;
using Completed = OfflineStoreCompelteTableViewController;
using Downloading = OfflineStoreDownloadTableViewController;
using Editing = OfflineStoreEditTableViewController;

class t_olderofflinepages : public QObject
{
    Q_OBJECT
    OfflineScene scene{[] { return new Container; }};

    // Gives null both when the container holds nothing and when it holds a page of another type,
    // so a call doubles as a check of which page is embedded.
    template<class Page> Page *child() const { return qobject_cast<Page *>(scene.front<Container>()->contentViewController.value()); }
    QString editBar() const { return scene.label("selectAllButton") + '|' + scene.label("deleteButton"); }

private slots:
    // Runs after a failed test too, so downloads left held or half done don't reach the next one.
    void cleanup() { scene.reset(); }

    // Follows one container from empty, through pending downloads, to finished ones. It has to
    // swap its embedded page by itself as the last download ends.
    void theContainerShowsWhatThereIs()
    {
        scene.enter();
        QVERIFY(!child<BaseViewController>());
        MainViewController::singleton()->setCurrentIndex(0);
        // The 404 has to be in place before the first download starts, and the failure is awaited
        // before anything else is queued, so the two downloads end up in different states.
        scene.service.set({{"/media/*", QJsonObject{{"status", 404}}}});
        const FileModelPtr failing = scene.start(1);
        QVERIFY(scene.comesTo([&] { return failing->state() == FileModel::Failed; }));
        scene.holdDownloads();
        const FileModelPtr running = scene.start(2);
        scene.enter();
        QVERIFY(child<Downloading>() && !scene.front<Container>()->navigationBar->rightButton->isHidden);
        QVERIFY(scene.comesTo([&] { return scene.label("size 201002").contains("M (已缓存 "); }));
        // The failed download never learned its size, so its row shows the text for an unknown
        // size while the running one shows megabytes.
        QCOMPARE(scene.label("size 201001"), "未知大小");

        QVERIFY(scene.tap("offline row 201001"));       // it doesn't run beside the other
        QVERIFY(failing->state() == FileModel::Running && running->state() == FileModel::Queued);
        // The same button works both ways: this tap stops everything, and the one after the
        // downloads are freed starts them again.
        QVERIFY(scene.tap("pauseButton") && DownloadModel::sharedModel().isAllStop());
        scene.freeDownloads();
        QVERIFY(scene.tap("pauseButton"));
        QVERIFY(scene.comesTo([&] { return child<Completed>() != nullptr; }));
        QVERIFY(scene.front<Container>()->navigationBar->rightButton->isHidden);

        // A memory warning may drop the embedded page only while another tab is in front. The
        // container itself survives, so the pointer stays usable, and entering again builds the
        // page anew.
        Container *const container = scene.front<Container>();
        Surroundings::phone().warnMemory();
        QVERIFY(container->contentViewController);
        MainViewController::singleton()->setCurrentIndex(0);
        Surroundings::phone().warnMemory();
        QVERIFY(!container->contentViewController);
        scene.enter();
        QVERIFY(child<Completed>());
    }

    // With one finished and three stopped downloads the container picks the finished list, and the
    // pending ones are reached through its title bar, which has to vanish once none are left.
    void theTitleBarLeadsToThePendingOnesAndGoesWithThem()
    {
        finished("1", "山海行");
        scene.holdDownloads();
        for (const int episode : {1, 2, 3})
            scene.start(episode);
        DownloadModel::sharedModel().stopAllRquests();
        scene.enter();
        Completed *const completed = child<Completed>();
        QVERIFY(completed && scene.tap("offline row 1") && scene.front<Container>());       // plays nothing
        // The bar unfolds over time, so its final stage is awaited before its texts are read. Both
        // labels joined give one sentence, with 3 for the three episodes started.
        QVERIFY(scene.comesTo([&] { return completed->tableTitleView->stage == OfflineStoreCompleteTitleView::Unfolded; }));
        QCOMPARE(completed->tableTitleView->downloadStateButton.value() + completed->tableTitleView->downloadStateLabel.value(),
                 "共有3个缓存任务已暂停");
        completed->tableTitleView->showEditState(true);
        QVERIFY(scene.comesTo([&] { return !scene.window->shown("downloadStateButton"); }));
        completed->tableTitleView->showEditState(false);
        // Being shown isn't enough: the parent must also be back at y 10 before the button is
        // tapped.
        QVERIFY(scene.comesTo([&] { return scene.window->shown("downloadStateButton") && scene.window->shown("downloadStateButton")->parentItem()->y() == 10; }));
        QVERIFY(scene.tap("downloadStateButton") && scene.arrives<Downloading>());
        QVERIFY(MainViewController::singleton()->isHideTabBar());

        scene.front()->navigationBar->rightButton->click();
        QVERIFY(scene.arrives<Editing>() && scene.tap("offline row 201002"));
        QCOMPARE(editBar(), "全部选择|删除 (1)");
        QVERIFY(scene.tap("deleteButton"));
        // Deleting the ticked 201002 leaves 201001 and 201003, and the count disappears from the
        // button because nothing is ticked any more.
        QCOMPARE(scene.keys(scene.front()->rows) + editBar(), "201001,201003全部选择|删除");
        QVERIFY(scene.tap("selectAllButton"));
        // The blank after the select-all text belongs to the expected label here; the edit page
        // for finished records shows it without one.
        QCOMPARE(editBar(), "取消全选 |删除 (2)");
        QVERIFY(scene.tap("deleteButton") && !scene.window->shown("selectAllButton")->isEnabled());
        // A single step back from the emptied edit page ends at the container, not at the download
        // list passed on the way, and the tab bar returns.
        KeyWindow::shared().goBack();
        QVERIFY(scene.arrives<Container>() && !MainViewController::singleton()->isHideTabBar());
        QVERIFY(scene.comesTo([&] { return !completed->tableTitleView; }));
    }

    // Ticks must follow their records when the list changes underneath. Of ticked 1 and 2, record
    // 2 is deleted elsewhere and an unticked 3 arrives, so the count falls to 1 and the button
    // offers select-all again.
    void theEditListDeletesTheRecordsThatWereTicked()
    {
        const FileModelPtr first = finished("1", "甲"), second = finished("2", "乙");
        scene.enter();
        child<Completed>()->modifyAction();
        QVERIFY(scene.arrives<Editing>() && scene.tap("offline row 1") && scene.tap("offline row 2"));
        QCOMPARE(editBar(), "取消全选|删除 (2)");
        finished("3", "丙");
        DownloadModel::sharedModel().deleteFinishFile(second);
        QTRY_COMPARE(editBar(), "全部选择|删除 (1)");
        // Deleting a record has to remove its media file from disk as well.
        QVERIFY(scene.tap("deleteButton") && !QFile::exists(text(first->targetPath)));
        KeyWindow::shared().goBack();
        QVERIFY(scene.arrives<Container>());
        QCOMPARE(scene.keys(child<Completed>()->rows), "3");
    }

    // Row 0 is the newest record: deleting it removes 2 and its file, after which row 0 is the
    // older one, and that is what the player must receive.
    void theCompletedListPlaysAndDeletesARow()
    {
        const FileModelPtr older = finished("1", "甲"), newer = finished("2", "乙");
        scene.enter();
        child<Completed>()->commitDeletion(0);
        QVERIFY(scene.keys(child<Completed>()->rows) == "1" && !QFile::exists(text(newer->targetPath)));
        // The fake media has to be installed before the player page is opened.
        FakeMedia::install();
        child<Completed>()->playOfflineVideo(0);
        OfflinePlayerViewController *const player = scene.arrives<OfflinePlayerViewController>();
        QVERIFY(player && player->fileModel() == older);
        player->MoviePlayerViewClickEvent(0);
        QVERIFY(scene.arrives<Container>());
    }

    void theEmbeddedListCountsAndToggles()
    {
        DownloadingView view;
        FaceWindow window(&view);
        // Starts at -1 so that a report of zero can be told from no report at all. The callback is
        // kept by the view and called again when the number changes.
        qint64 count = -1;
        view.getDownloadNum([&](qint64 told) { count = told; });
        QVERIFY(count == 0 && window.shown("noDataView"));
        scene.holdDownloads();
        const FileModelPtr first = scene.start(1), second = scene.start(2);
        QTRY_VERIFY(count == 2 && window.shown("offline row 201002"));
        QVERIFY(!window.shown("noDataView"));
        QCOMPARE(window.shown("offline row 201002")->mapToScene({}).y(), 110);
        // Tapping the running row pauses it, and the waiting download takes its place without a
        // tap of its own.
        QVERIFY(window.tap("offline row 201001"));
        QVERIFY(first->state() == FileModel::Paused && second->state() == FileModel::Running);
    }
};

// The class is declared in a source file, so its moc file is included right below; without it the
// meta-object would be missing at link time.
QTEST_MAIN(t_olderofflinepages)
#include "t_olderofflinepages.moc"
