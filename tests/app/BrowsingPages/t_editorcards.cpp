#include "BrowsingPages/AceCards/TrumpViewController.h"
#include "BrowsingPages/ChannelEditor/ChannelManageViewController.h"
#include "FaceWindow.h"
#include "PlayRecords/LocalStores.h"
#include "PlayRecords/UntoldRecords.h"
#include "ServiceApi/SignIn.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "Shortages.h"
#include "Soon.h"
#include "TestService.h"
#include "UIHelpper/Alerts/Toast.h"
#include "UIHelpper/Pages/ModalStack.h"
#include "UIHelpper/Pages/PhoneNavigationViewController.h"
#include "UIHelpper/Ways.h"
#include "Answers.h"
#include "platform/Bundle.h"
#include "platform/Folders.h"
#include "platform/NotificationCenter.h"
#include "platform/RunLoop.h"
#include "platform/UserDefaults.h"

class EditorAndCardsTest : public QObject, Answers
{
    Q_OBJECT
    TestHome home;
    TestService service;

    // A page pushed onto another, in a window.
    template<class Page> struct Scene
    {
        PhoneNavigationViewController *stack = new PhoneNavigationViewController(new BaseViewController);
        ModalStack pages{stack};
        Page *page = new Page;
        FaceWindow window{(stack->pushViewController(page, false), &pages), {375, 617}};

        QPoint at(const QString &name)
        {
            const QQuickItem *item = window.shown(name);
            return item ? item->mapToScene(item->boundingRect().center()).toPoint() : QPoint();
        }
        void drag(const QPoint &from, const QPoint &to, bool presses = true)
        {
            if (presses)
                QTest::mousePress(&window, Qt::LeftButton, {}, from);
            for (int step = 1; step <= 12; ++step)
                QTest::mouseMove(&window, from + (to - from) * step / 12, 16);
            QTest::mouseRelease(&window, Qt::LeftButton, {}, to, 16);
        }
    };
    static QString namesOf(const ChannelDisplayView::Channels &channels)
    {
        QStringList names;
        for (const auto &channel : channels)
            names << text(channel->channelName);
        return names.join(' ');
    }
    static QString stored()
    {
        const auto list = ChannelList::loadManageChannelData(Folders::documents() + "/ManangeChannel.json");
        return list ? namesOf(list->dataRecord()->lockedChannel.all()) + " | " + namesOf(list->dataRecord()->normalChannel.all()) : QString();
    }
    static QPoint slot(int index) { return (ChannelDisplayView::centerOfSlot(index) + QPointF(15, 84)).toPoint(); }

private slots:
    void initTestCase() { Bundle::setService(service.url()); }
    void init() { service.set({}); }

    void theViewerOrdersAndHidesChannels()
    {
        ChannelList::defaultChannelList();              // the built-in one; the service's comes later
        ChannelList::saveChannelData(reply<ChannelList>(ChannelList::buildOperation()));
        Scene<ChannelManageViewController> s;
        ChannelDisplayView &shown = *s.page->showChannelView;
        QTest::mousePress(&s.window, Qt::LeftButton, {}, slot(4));
        QTRY_VERIFY(shown.isDragging);
        QCOMPARE(s.page->navigationBar->rightButton->title, "完成");
        s.drag(slot(4), slot(2), false);
        QCOMPARE(namesOf(shown.channelArray()), "精选 电视剧 直播 电影 综艺 少儿");
        QCOMPARE(stored(), "精选 电视剧 直播 电影 综艺 少儿 | ");
        NotificationCenter::post(willEnterForegroundNotification);
        QCOMPARE(namesOf(shown.channelArray()), "精选 电视剧 直播 电影 综艺 少儿");
        s.page->navigationBar->rightButton->click();

        s.drag(slot(2), slot(0));                       // the fixed ones stay
        QTest::mouseClick(&s.window, Qt::LeftButton, {}, slot(1));
        during<FullDisk>([&] { QTest::mouseClick(&s.window, Qt::LeftButton, {}, slot(5)); });
        QVERIFY(toastOn(s.page).contains("剩余空间"));
        s.page->navigationBar->rightButton->click();
        QVERIFY(UserDefaults::value("ChannelIsNeedUpdate").toBool());

        DelayedCalls::elapse(0.5);
        s.drag(slot(2), slot(4));                       // after "完成", and without "编辑"
        s.page->hiddenChannelView->tapGestureAction(ChannelDisplayView::centerOfSlot(0));
        DelayedCalls::elapse(0.5);
        shown.tapGestureAction((ChannelDisplayView::centerOfSlot(0) + ChannelDisplayView::centerOfSlot(1)) / 2);
        QVERIFY(UserDefaults::value("ChannelTapAction").toString().isEmpty());
        QTest::mouseClick(&s.window, Qt::LeftButton, {}, slot(3));
        QCOMPARE(UserDefaults::value("ChannelTapAction"), "3");
        QTRY_COMPARE(stored(), "精选 电视剧 电影 综艺 直播 少儿 | ");
        ChannelListManage::singleton().manageChannelData();
        QCOMPARE(stored(), "精选 电视剧 电影 综艺 直播 少儿 | ");
    }

    void nothingChangedIsNothingWritten()
    {
        UserDefaults::set("ChannelIsNeedUpdate", false);
        Scene<ChannelManageViewController> s;
        s.page->showChannelView->longGestureAction(ChannelDisplayView::centerOfSlot(2));
        s.page->showChannelView->dragEnded();
        QVERIFY(s.page->showChannelView->channelEditing());
        NotificationCenter::post(willEnterForegroundNotification);
        QVERIFY(!s.page->showChannelView->channelEditing());
        s.pages.present(new BaseViewController, false, {});     // covered, it keeps its channels
        s.pages.dismiss(s.pages.topViewController(), false, {});
        QCOMPARE(s.page->showChannelView->channelArray().size(), 6);
        s.stack->popViewController(false);
        QVERIFY(!UserDefaults::value("ChannelIsNeedUpdate").toBool());
    }

    void theCardsRunInARing()
    {
        Scene<TrumpViewController> s;
        QTRY_VERIFY(s.page->cards().size() > 3);
        QCOMPARE(s.page->title, "王牌强档");
        const int last = int(s.page->cards().size()) - 1;
        QTRY_COMPARE(s.page->backgroundView->front(), s.page->cards()[0]->backgroundImg.value());
        s.drag({60, 300}, {340, 300});
        QTRY_COMPARE(s.page->pageControl->currentPage, last);
        QTRY_COMPARE(s.page->backgroundView->front(), s.page->cards()[last]->backgroundImg.value());

        service.clearLog();
        service.set({{"/channel/getWPDetail", QJsonObject{{"status", 500}}}});
        s.page->viewWillAppear(false);
        QTRY_COMPARE(service.log("/channel/getWPDetail").size(), 1);
        QCOMPARE(s.page->pageControl->currentPage, last);

        const QJsonObject dead{{"name", "一"}, {"picUrl", service.url().toString() + "/pictures/none"}};
        for (const QJsonArray &cards : {QJsonArray{dead, QJsonObject{{"name", "二"}}}, QJsonArray{dead}, QJsonArray()}) {
            service.set({{"/channel/getWPDetail", QJsonObject{{"values", QJsonObject{{"data", cards}}}}}});
            s.page->viewWillAppear(false);
            QTRY_COMPARE(s.page->pageControl->numberOfPages, cards.size());
            if (!cards.isEmpty())
                QTRY_COMPARE(s.at("card 一").x(), 188);
        }
        SOON(s.window.shown("noCards"));
        service.clearLog();
        QVERIFY(s.window.tap("noCards"));
        QTRY_COMPARE(service.log("/channel/getWPDetail").size(), 1);
        s.page->shareAction();
    }

    // The card gets a picture that is on the screen already, and so never sees it load.
    void theBackgroundFollowsCardsThatChangeTheirPlaces()
    {
        Scene<TrumpViewController> s;
        QJsonArray cards;
        for (const int number : {101, 102, 103})
            cards << QJsonObject{{"picUrl", service.url().toString() + QString("/pictures/poster/%1.jpg").arg(number)}};
        for (int round = 0; round < 3; ++round) {
            service.set({{"/channel/getWPDetail", QJsonObject{{"values", QJsonObject{{"data", cards}}}}}});
            s.page->viewWillAppear(false);
            QTRY_COMPARE(s.page->backgroundView->front(), cards[0].toObject()["picUrl"].toString());
            cards << cards.takeAt(0);
        }
    }

    void aLikeAndAFavouriteOutliveThePage()
    {
        qint64 videoId = 0;
        {
            Scene<TrumpViewController> s;
            QTRY_VERIFY(s.page->cards().size() > 3);
            TrumpCardView &card = *s.page->cards()[0];
            videoId = integer(card.trumpChannelData->videoId);
            const int likes = card.videoAdmireCount.value().toInt();
            QTRY_VERIFY(s.window.tap("admire " + card.videoName));
            s.window.tap("admire " + card.videoName);
            QCOMPARE(card.videoAdmireCount.value().toInt(), likes + 1);
            s.window.tap("favorite " + card.videoName);
            s.page->scrollViewDidEndDecelerating(1);
            s.stack->popViewController(false);
        }
        QTRY_VERIFY(ZodeRIMyFavorites::singleton().isFavorited(QString::number(videoId)));
        QTRY_COMPARE(service.log("/v1/video/support").size(), 1);

        Scene<TrumpViewController> s;
        QTRY_VERIFY(s.page->cards().size() > 3 && s.page->cards()[0]->isFavoriteShown);
        s.page->cards()[0]->favoriteAction();
        QCOMPARE(ZodeRIMyFavorites::singleton().count(), 0);
        QTRY_COMPARE(service.log("/v1/user/removeFavorite").size(), 1);
    }

    void aFingerRollsOnTheButtonsOfACard()
    {
        Scene<TrumpViewController> s;
        QTRY_VERIFY(s.page->cards().size() > 3);
        TrumpCardView &card = *s.page->cards()[0];
        for (const QString button : {"admire ", "favorite "})
            s.window.touch(s.at(button + card.videoName));
        QVERIFY(card.isAreadyAdmire && card.isFavoriteShown);
        card.favoriteAction();
    }

    void aLikeThatIsRefusedIsTakenBack()
    {
        Scene<TrumpViewController> s;
        QTRY_VERIFY(s.page->cards().size() > 6);
        TrumpCardView &card = *s.page->cards()[1];
        const QString likes = card.videoAdmireCount;
        service.set({{"/v1/video/support", QJsonObject{{"status", 500}}}});
        card.admireAction();
        QVERIFY(card.isAreadyAdmire);
        QTRY_VERIFY(!card.isAreadyAdmire);
        QCOMPARE(card.videoAdmireCount, likes);
        QVERIFY(!toastOn(&KeyWindow::shared()).isEmpty());
    }

    void aStarStaysAsItWasTapped()
    {
        UserInfoAccesser::saveUserTicket(service.signIn());
        Scene<TrumpViewController> s;
        QTRY_VERIFY(s.page->cards().size() > 3 && !s.page->isLoading);
        TrumpCardView &card = *s.page->cards()[1];
        card.favoriteAction();
        QTRY_VERIFY(!favoriteAsTapped(card.trumpChannelData->videoId, false));      // the service knows it
        QSignalSpy changed(&card, &TrumpCardView::isFavoriteShownChanged);
        const auto entry = card.trumpChannelData;
        s.page->viewWillAppear(false);
        QTRY_VERIFY(card.trumpChannelData != entry);
        QVERIFY(card.isFavoriteShown && changed.isEmpty());
        signOutLocally();
        s.page->viewWillAppear(false);
        QTRY_VERIFY(!card.isFavoriteShown);
    }

    void aFavouriteThatWaitsForItsAnswerIsShown()
    {
        UserInfoAccesser::saveUserTicket("ticket");
        service.set({{"/v1/user/*", QJsonObject{{"drop", true}}}});
        for (const bool isFavorite : {false, true, false}) {
            Scene<TrumpViewController> s;
            QTRY_VERIFY(s.page->cards().size() > 3);
            QCOMPARE(s.page->cards()[0]->isFavoriteShown.value(), isFavorite);
            s.page->cards()[0]->favoriteAction();
        }
        UserInfoAccesser::saveUserTicket({});
    }

    void eachKindOfCardOpens()
    {
        QStringList opened;
        const auto page = [&](const QString &what) { opened << what; return new BaseViewController; };
        Ways::openVideo = [&](qint64 id) { opened << QString::number(id); };
        Ways::openActivityLive = [&](qint64 id, bool isPaid) { opened << QString("live %1 %2").arg(id).arg(isPaid); };
        Ways::makeTopicPage = [&](const QVariant &library, const QString &, qint64 id) { return page(QString("topic %1 %2").arg(text(library)).arg(id)); };
        Ways::makeMediaLibrary = [&](const QVariant &type, const QString &) { return page("library " + text(type)); };
        Ways::makeWebPage = [&](const QString &url, const QString &, const auto &) { return page(QUrl(url).path()); };
        Scene<TrumpViewController> s;
        QTRY_VERIFY(s.page->cards().size() > 3);
        for (TrumpCardView *card : s.page->cards().sliced(6))
            card->backgroundBtnAction();
        QCOMPARE(opened, (QStringList{"201001", "topic 3 1001", "library 1", "/pages/activity", "live 701 0", "live 702 1", "/mobile/playerror"}));
    }
};

QTEST_MAIN(EditorAndCardsTest)
#include "t_editorcards.moc"
