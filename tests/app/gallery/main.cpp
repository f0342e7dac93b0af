// Pictures of every widget at the widths of phones: gallery FOLDER [SCENE]
#include "unused/app/GuideView.h"
#include "BrowsingPages/MediaLibrary/MediaLibrarySectionView.h"
#include "unused/app/PhoneTabTableViewController.h"
#include "Comments/CommentsViewController.h"
#include "NetworkModel/RIVONetworkManager.h"
#include "unused/app/DownloadingView.h"
#include "unused/app/OfflineStoreDownloadTableViewController.h"
#include "unused/app/OfflineStoreEditTableViewController.h"
#include "unused/app/OfflineStoreViewController.h"
#include "SampleDownloads.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "ServiceApi/UserInfoData.h"
#include "TestService.h"
#include "UIHelpper/Alerts/ActionSheet.h"
#include "UIHelpper/Alerts/AlertView.h"
#include "UIHelpper/Alerts/BottomAlertView.h"
#include "UIHelpper/Pages/CustomNavigationBar.h"
#include "UIHelpper/Widgets/CustomPageControl.h"
#include "UIHelpper/Alerts/HUDLoading.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "UIHelpper/Views/Looks.h"
#include "UIHelpper/Widgets/TabbarButton.h"
#include "UIHelpper/Alerts/Toast.h"
#include "UIHelpper/Widgets/YRSegementControl.h"
#include "unused/app/RIVOAccountPages.h"
#include "UserPages/Feedback/FeedbackViewController.h"
#include "unused/app/FeedbackViews.h"
#include "Pages.h"
#include "Server.h"
#include "UIHelpper/Pages/ModalStack.h"
#include "UIHelpper/Pages/PhoneNavigationViewController.h"
#include "platform/Bundle.h"
#include "platform/Folders.h"
#include "platform/Surroundings.h"
#include <QBuffer>
#include <QDir>
#include <QGuiApplication>
#include <QPainter>
#include <QQmlEngine>
#include <QQuickView>
#include <QTemporaryDir>
#include <QtTest>

void playerScenes(const QString &folder, const QString &wanted);

// Filled by main from the arguments before the first picture. An empty wanted lets every scene
// through.
static QString folder, wanted;

// Moves in 20 steps with pauses of 15 ms, so the page sees a finger travelling and not a jump.
// With release false the button stays down, and the picture shows the list held in the middle of a
// pull.
static void drag(QQuickView &window, QPoint from, QPoint by, bool release = true)
{
    // Gives the window time to appear and lay out its page before the press.
    QTest::qWait(300);
    QTest::mousePress(&window, Qt::LeftButton, {}, from);
    for (int step = 1; step <= 20; ++step) {
        // Multiplying before dividing makes the last step land exactly on from + by, where the
        // release follows. A drag of 240 moves 12 pixels at a time.
        QTest::mouseMove(&window, from + by * step / 20);
        QTest::qWait(15);
    }
    if (release)
        QTest::mouseRelease(&window, Qt::LeftButton, {}, from + by);
}

// Shows one QML source at three phone widths and saves files such as icons-320.png. The windows
// are new for each width, but the objects inside properties are the same, so what a scene does to
// them carries over to the next width. The function then runs once for each width, after the
// window is shown and before the last wait, which leaves 700 ms for its effect to be drawn.
static void picture(const QString &name, const QUrl &source, const QVariantMap &properties, int height = 667,
                    const std::function<void(QQuickView &)> &then = {})
{
    // The name has to match exactly here, unlike in playerScenes.
    if (!wanted.isEmpty() && name != wanted)
        return;
    for (int width : {320, 375, 414}) {
        QQuickView window;
        prepareLooks(*window.engine());
        window.setResizeMode(QQuickView::SizeRootObjectToView);
        window.setInitialProperties(properties);
        window.resize(width, height);
        window.setSource(source);
        window.show();
        if (then)
            then(window);
        QTest::qWait(700);
        window.grabWindow().save(QStringLiteral("%1/%2-%3.png").arg(folder, name).arg(width));
    }
}

int main(int argc, char **argv)
{
    QGuiApplication application(argc, argv);
    folder = application.arguments().value(1, ".");
    wanted = application.arguments().value(2);
    // A temporary directory stands in for the home folder and is removed when main returns. It is
    // set before users and downloads are saved further down.
    QTemporaryDir home;
    Folders::setHome(home.path());
    // Answers any request with the same drawn picture, whatever the path, so "/a.png" is just a
    // name. This keeps the pictures free of outside servers.
    Server server([](QTcpSocket *socket, const Server::Request &) {
        QImage image(320, 180, QImage::Format_RGB32);
        QLinearGradient sky(0, 0, 320, 180);
        sky.setColorAt(0, "#2b6cb0");
        sky.setColorAt(1, "#f6ad55");
        QPainter painter(&image);
        painter.fillRect(image.rect(), sky);
        painter.setBrush(Qt::white);
        painter.drawEllipse(130, 60, 60, 60);
        // The painter has to finish with the image before it is saved.
        painter.end();
        QBuffer body;
        image.save(&body, "PNG");
        // Content-Length tells the client where the picture ends, as the connection is not closed
        // here.
        socket->write("HTTP/1.1 200 OK\r\nContent-Length: " + QByteArray::number(body.data().size()) + "\r\n\r\n" + body.data());
    });

    QStringList icons;
    // The names come from the folder itself, so a new SVG file joins the picture without a change
    // here. completeBaseName drops only the last suffix: "a.b.svg" gives "a.b".
    for (const QFileInfo &file : QDir(Bundle::path() + "/icons").entryInfoList({"*.svg"}))
        icons << file.completeBaseName();
    picture("icons", QUrl("qrc:/gallery/Icons.qml"), {{"names", icons}}, 1900);

    CustomNavigationBar bar, textBar;
    bar.setNavigationBarTitle("播放记录");
    bar.setBackButton([] {});
    bar.setRightButton([] {});
    bar.rightButton->image = "downdelete-icon";
    // Longer than the bar on purpose, to show how the title is cut beside buttons on both sides.
    textBar.setNavigationBarTitle("一个长得放不下的页面标题要在末尾截断");
    textBar.setBackButton([] {});
    textBar.closeButton->setAction([] {});
    textBar.setRightButton([] {});
    textBar.rightButton->title = "编辑";
    YRSegementControl segments;
    segments.setTitles({"选集", "评论"});
    TabView tabs;
    tabs.setTabItems({"全部", "电影", "电视剧", "综艺"});
    tabs.setSelectedIndex(2);
    CustomPageControl dots;
    dots.setNumberOfPages(5);
    dots.setCurrentPage(1);
    TabbarButton like, liked;
    like.setNImage("zhan-icon-nor", "zhan-icon-pre");
    like.title = "128";
    liked.setNImage("zhan-icon-nor", "zhan-icon-pre");
    liked.title = "129";
    // The click is what sets this button's state apart from the one before it; both have the same
    // two images.
    liked.click();
    // Wraps a pointer and not a copy, so the object must outlive the picture that shows it.
    const auto view = [](QObject &object) { return QVariant::fromValue(&object); };
    picture("widgets", QUrl("qrc:/gallery/Widgets.qml"),
            {{"picture", server.url("/a.png").toString()},
             {"views", QVariantMap{{"bar", view(bar)}, {"textBar", view(textBar)}, {"segments", view(segments)},
                                   {"tabs", view(tabs)}, {"dots", view(dots)}, {"like", view(like)}, {"liked", view(liked)}}}}, 736);

    // Pages in the application's window, and what lies over them.
    KeyWindow &key = KeyWindow::shared();
    // Puts the page into the shared key window, takes its pictures and clears the window for the
    // next scene. A page whose scene isn't wanted is deleted at once, so callers can build pages
    // without looking at wanted. Either way the caller must not use the page afterwards. Since one
    // page serves three widths, then runs three times on it.
    const auto inWindow = [&](const QString &name, BaseViewController *page, const std::function<void(QQuickView &)> &then = {}) {
        if (!wanted.isEmpty() && name != wanted)
            return delete page;
        ModalStack pages(page);
        key.rootViewController = &pages;
        picture(name, QUrl("qrc:/qml/Zoderi/Looks/KeyWindow.qml"), {{"view", view(key)}}, 568, then);
        // The shared window outlives the local stack, so its pointer is cleared before the stack
        // goes out of scope.
        key.rootViewController = nullptr;
        // Alerts, sheets and toasts that a scene left open would lie over the next one. Each round
        // removes the top view, until none is left.
        for (QObject *left = key.topView(); left; left = key.topView())
            key.removeSubview(left);
        key.isRootShrunk = false;
    };
    // Makes a new page on each call, because inWindow uses a page up.
    const auto listPage = [&] {
        auto *page = new ListPage;
        page->picture = server.url("/a.png").toString();
        page->setNavigationBarTitle("播放记录");
        page->setBackButton([] {});
        page->setRightButtonImage("downdelete-icon", {}, [] {});
        return page;
    };
    const auto inNavigation = [&](ListPage *page) { return new PhoneNavigationViewController(page); };

    ListPage *page = listPage();
    page->initTopFloatViewWithTittle("继续观看:北国风光 第 12 集", [] {});
    inWindow("list", inNavigation(page));
    page = listPage();
    // The finger isn't lifted, so the list stays pulled down while the picture is taken.
    inWindow("list-pulled", inNavigation(page), [](QQuickView &window) { drag(window, {100, 120}, {0, 240}, false); });
    page = listPage();
    // Here the finger is lifted. ListPage::loadData does nothing, so nobody ends the refresh and
    // its loading look remains.
    inWindow("list-loading", inNavigation(page), [](QQuickView &window) { drag(window, {100, 120}, {0, 240}); });
    page = listPage();
    inWindow("list-loaded", inNavigation(page), [page](QQuickView &window) {
        drag(window, {100, 120}, {0, 240});
        QTest::qWait(700);
        // Ends the refresh by hand after 700 ms, in place of a real load.
        page->topRefreshView->didLoadComplete();
    });
    page = listPage();
    inWindow("list-more", inNavigation(page), [page](QQuickView &window) {
        QTest::qWait(100);
        // The signal is sent by hand, as if the list had been scrolled to its end; the drag then
        // moves the rows up by 200 pixels.
        emit page->scrollToEnd();
        drag(window, {100, 400}, {0, -200});
    });
    auto *channels = new HomePage;
    channels->picture = server.url("/a.png").toString();
    inWindow("home", channels);
    page = listPage();
    (new GuideView)->showOver(page);
    inWindow("guide", page);
    // Makes three pages on request and remembers them by index, so a page can be asked for again.
    // Before its page is created, an index gives null. held has room for the indexes 0 to 2 and
    // doesn't delete the pages.
    struct Lists : PhoneTabTableViewControllerDataSource
    {
        explicit Lists(std::function<BaseViewController *()> make) : make(std::move(make)) {}
        int numberOfControllers() const override { return 3; }
        BaseViewController *createControllerAtIndex(int index) override { return held[index] = make(); }
        BaseViewController *controllerAtIndex(int index) const override { return held[index]; }
        std::function<BaseViewController *()> make;
        BaseViewController *held[3] = {};
    };
    inWindow("tab-pages", new PhoneTabTableViewController({"电视剧", "电影", "综艺"}, std::make_unique<Lists>(listPage)));
    MediaLibrarySectionView sortBar;
    sortBar.setContent(108);
    picture("sort-bar", QUrl("qrc:/qml/Zoderi/Looks/MediaLibrarySectionView.qml"), {{"view", view(sortBar)}}, 40);

    page = listPage();
    inWindow("toast", inNavigation(page), [page](QQuickView &) { showToastWithMessage(page, "服务端返回错误:500, message=系统繁忙，请稍后再试"); });
    page = listPage();
    inWindow("progress", inNavigation(page), [page](QQuickView &) { page->showWithLabel("正在登录"); });
    page = listPage();
    inWindow("done", inNavigation(page), [page](QQuickView &) { page->showWithToast("提交成功"); });
    inWindow("alert", inNavigation(listPage()), [](QQuickView &) {
        (new AlertView("温馨提示", "退出将结束投放，确定退出？", "取消", "退出"))->show();
    });
    inWindow("alert-plain", inNavigation(listPage()), [](QQuickView &) {
        auto *alert = new AlertView({}, "您正在使用移动网络，继续观看会产生流量费用。开通流量包后观看本应用的节目不再计费。", "无情拒绝", "继续观看");
        alert->detailTitle = "点这里了解详情>>";
        alert->show();
    });
    inWindow("sheet", inNavigation(listPage()), [](QQuickView &) {
        BottomAlertView::showBottomAlertView("您有一笔未完成的订单，是否继续？", "取消", {}, "继续支付", {});
    });
    inWindow("choices", inNavigation(listPage()), [](QQuickView &) {
        (new ActionSheet({"拍照", "从相册选择"}, "取消"))->showAnimation();
    });
    // A service of its own is started just for this scene. The address, the ticket and the user
    // are in place before the page is created.
    if (wanted.isEmpty() || wanted == "my-comments") {
        TestService service;
        Bundle::setService(service.url());
        UserInfoAccesser::saveUserTicket(service.signIn());
        const auto user = std::make_shared<UserInfoData>();
        user->nickname = "知远";
        UserInfoAccesser::saveUserData(user);
        auto *comments = new CommentsViewController;
        inWindow("my-comments", new PhoneNavigationViewController(comments), [comments](QQuickView &) {
            comments->viewDidLoad();
            comments->loadMyComments();
            // Rows come over the network, so the keyboard focus waits for the first of them. If
            // none arrives in the default time of qWaitFor, the picture is taken without focus.
            if (QTest::qWaitFor([comments] { return comments->rows->rowCount() > 0; }))
                comments->commentInputView->inputTextView->becomeFirstResponder();
        });
    }
    // Any name with this prefix prepares the downloads; inWindow and picture then choose the exact
    // scene.
    if (wanted.isEmpty() || wanted.startsWith("older-")) {
        TestService service;
        Bundle::setService(service.url());
        // The network is set and passed on to the network manager before the first download
        // starts.
        Surroundings::phone().setNetwork(Surroundings::WiFi);
        RIVONetworkManager::shareInstance()->updateInterfaceWithReachability();
        SampleDownloads::finished("1", "山海行")->fileimage = server.url("/a.png").toString();
        // This entry has a long title and no picture, in contrast to the one before.
        SampleDownloads::finished("2", "一起去远方 第12期 在高原的第三个夜晚，大家终于看见了银河");
        for (const int episode : {1, 2, 3})
            SampleDownloads::start(service.url(), episode)->fileimage = server.url("/a.png").toString();
        DownloadList::singleton().objectAtIndex(2)->setState(FileModel::Paused);
        // Three more seconds for each width let the downloads get under way before the picture.
        inWindow("older-store", new PhoneNavigationViewController(new OfflineStoreViewController), [](QQuickView &) { QTest::qWait(3000); });
        inWindow("older-downloading", new PhoneNavigationViewController(new OfflineStoreDownloadTableViewController));
        auto *editing = new OfflineStoreEditTableViewController;
        inWindow("older-editing", new PhoneNavigationViewController(editing), [editing](QQuickView &) { editing->rows->selectAll(true); });
        DownloadingView embedded;
        // This view isn't a page, so it is drawn directly, without the key window.
        picture("older-embedded", QUrl("qrc:/qml/Zoderi/Looks/DownloadingView.qml"), {{"view", view(embedded)}}, 568);
        // The downloads are removed while the service they load from still runs; it ends with this
        // block.
        SampleDownloads::deleteAll();
    }
    inWindow("older-login", new PhoneNavigationViewController(new RIVOLoginViewController));
    inWindow("older-registration", new PhoneNavigationViewController(new RIVORegisterViewController));
    inWindow("feedback", new PhoneNavigationViewController(new FeedbackViewController));
    page = listPage();
    new FeedbackLoadingView(page);
    inWindow("feedback-loading", inNavigation(page));
    FeedBackTableViewCell question, answer;
    // The tags in the sample let the picture show how the cell treats markup in a user's words. An
    // entry without a type stands for the question, dev_reply for the answer.
    question.configUIWithDictionary({{"content", "看不了 <b>直播</b>"}});
    answer.configUIWithDictionary({{"type", "dev_reply"}, {"content", "抱歉。请先更新到最新版本，仍有问题可以写信到 service@zoderi.example。"}});
    picture("feedback-question", QUrl("qrc:/qml/Zoderi/Looks/FeedBackTableViewCell.qml"), {{"view", view(question)}}, 80);
    picture("feedback-answer", QUrl("qrc:/qml/Zoderi/Looks/FeedBackTableViewCell.qml"), {{"view", view(answer)}}, 160);
    playerScenes(folder, wanted);
    return 0;
}
