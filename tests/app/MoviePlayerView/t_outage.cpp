#include "BrowsingPages/TemplateViewController.h"
#include "LiveScene.h"
#include "MoviePlayerView/AnchorLivingPlayer/AncLivingPlayerViewController.h"
#include "MoviePlayerView/LivingPlayer/LivePlayerViewController.h"
#include "MoviePlayerView/TVPlayer/TVPlayerViewController.h"
#include "MoviePlayerView/VODPlayer/Controllers/VODPlayerViewController.h"
#include "NetworkModel/ServiceCall.h"

// What a viewer looks at while the service is away or refuses everything, and after.
class OutageTest : public LiveScene
{
    Q_OBJECT
    struct Place
    {
        std::function<void()> open;
        std::function<bool()> isThere;                  // all of it
        std::function<QObject *()> message;             // in its stead
        std::function<void()> tap;                      // on what the message offers
    };
    std::unique_ptr<TemplateViewController> tab;
    std::unique_ptr<FaceWindow> window;

    template<class Page>
    static Page &page() { return static_cast<Page &>(*MainViewController::singleton()->playerPage()); }
    static bool isPlaying() { return media() && media()->isPlaying; }
    template<class Page>
    static PortraitControlView &panels() { return *static_cast<SourcePlayerView *>(page<Page>().player.value())->turningView()->portraitLayer(); }
    template<class Page>
    static Place player(const std::function<void()> &open, const std::function<bool()> &isThere)
    {
        return {open, [=] { return isPlaying() && !panels<Page>().hasPanel() && isThere(); },
                [] { return panels<Page>().errorView.value(); },
                [] { panels<Page>().authResultView->click(panels<Page>().authResultView->authButtonLeft); }};
    }
    Place place(const QString &name)
    {
        if (name == "film")
            return player<VODPlayerViewController>([] { VODPlayerViewController::open(108001); }, [] {
                const AnthologyView &lists = *page<VODPlayerViewController>().commentView->anthologyView;
                return !lists.isLoading && !lists.isOfVideoBefore && lists.rows->rowCount() > 0;
            });
        if (name == "activity")
            return player<LivePlayerViewController>([] { LivePlayerViewController::open(701, false); }, [] {
                return page<LivePlayerViewController>().bottomControlView->topView->titleLabel->shownText.value().startsWith("声音的形状");
            });
        if (name == "room")
            return player<AncLivingPlayerViewController>([] {
                AncLivingPlayerViewController::open({{"videoId", "801"}, {"cameraid", "801"}, {"sourceId", "801"}, {"sid", "4"},
                                                     {"type", "2"}, {"category", "live"}});
            }, [] { return !panels<AncLivingPlayerViewController>().titleLabel.value().isEmpty(); });
        if (name == "channel") {
            const auto message = [] {
                return static_cast<TVControlView &>(*page<TVPlayerViewController>().tvPlayerView->get_controlView()).errorView.value();
            };
            return {[] {
                const auto card = std::make_shared<TemplateData>();
                card->videoId = 601;
                TVPlayerViewController::open(card);
            }, [=] { return isPlaying() && !message(); }, message, [=] { message()->onErrorAction(ErrorTipsView::Retry); }};
        }
        return {[this] {
            const auto channel = std::make_shared<ChannelItem>();
            static int number = 0;                      // no copy was kept of this one
            channel->decode({{"channelId", ++number}, {"type", "recommend"}});
            tab = std::make_unique<TemplateViewController>(channel);
            window = std::make_unique<FaceWindow>(tab.get());
            tab->changeStatus(true);
            tab->beginAppearance(true, false);
            tab->endAppearance();
        }, [this] { return !tab->rows().isEmpty(); }, [this] { return tab->isLoadFailed ? tab.get() : nullptr; },
        [this] { window->tap("loadFailedView"); }};
    }

    static void pass(int seconds)
    {
        while (seconds--) {
            DelayedCalls::elapse(1);
            QTest::qWait(5);
        }
    }
    static bool isSeen(const Place &place)              // without any more time
    {
        return until([&] {
            if (media() && !media()->isPlaying)
                media()->listener->mediaDidLoad();
            return place.isThere();
        });
    }
    int mostCalls()                                     // of one kind, to the service itself
    {
        QHash<QString, int> calls;
        int most = 0;
        for (const QJsonObject &call : service.log())
            if (const QString path = call["path"].toString(); path.startsWith("/v1/") || path.startsWith("/v6/"))
                most = std::max(most, ++calls[path]);
        return most;
    }
    void fail(const QJsonObject &how) { service.set({{"/v*", how}, {"/dispatch/*", how}, {"/media/*", how}, {"/video/player", how}}); }

private slots:
    void initTestCase() { setUpScene(); }
    void init() { beginCase(); }
    void cleanup()
    {
        window.reset();
        tab.reset();
        endCase();
    }

    void comesBackByItself_data()
    {
        QTest::addColumn<QString>("name");
        for (const char *name : {"film", "activity", "room", "channel", "home"})
            QTest::newRow(name) << name;
    }
    void comesBackByItself()
    {
        QFETCH(QString, name);
        const Place place = this->place(name);
        fail({{"status", 500}});
        place.open();
        QVERIFY(until([&] { pass(1); return place.message(); }));
        const QPointer message(place.message());
        pass(180);
        fail({{"drop", true}});
        pass(180);
        QCOMPARE(place.message(), message.get());       // it has stood still
        QVERIFY(mostCalls() <= 9);

        service.set({});
        ask<JsonData>(serviceCall<JsonData>("media", {}, ReplyCache::Off), {}, {});
        pass(20);
        QVERIFY(isSeen(place));
    }

    void isRefusedUntilATap_data() { comesBackByItself_data(); }
    void isRefusedUntilATap()
    {
        QFETCH(QString, name);
        const Place place = this->place(name);
        QTRY_VERIFY(!service.log("/v1/mobile/getConfig").isEmpty());    // it would be asked for until it comes
        service.set({{"/v*", QJsonObject{{"values", QJsonObject{{"err_code", 500}, {"err_msg", "系统繁忙"}, {"data", QJsonValue()}}}}}});
        place.open();
        pass(59);
        QCOMPARE(mostCalls(), 1);
        service.set({});
        pass(20);
        QVERIFY(!place.isThere());
        place.tap();
        pass(1);
        QVERIFY(isSeen(place));
    }
};

QTEST_MAIN(OutageTest)
#include "t_outage.moc"
