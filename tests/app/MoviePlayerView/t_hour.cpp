/*
 * Plays simulated hours against a player page, with a random fault or viewer action every ten
 * seconds, and fails when a viewer would see something unacceptable. Time is faked: the clock, the
 * held delayed calls and the media items move on one second per turn of the loop in anHour(), and
 * the real event loop then runs until the page has settled. After that the state is checked for
 * complaints. The reports that the page sends are collected over the bus, stripped of what differs
 * between runs, and compared between two hours of the same seed, so random choices must come from
 * the seeded generator.
 */
#include "MainView/MainViewController.h"
#include "NetworkModel/RIVONetworkManager.h"
#include "NodeMedia.h"
#include "PlayRecords/LocalStores.h"
#include "ServiceApi/ApplicationConfig.h"
#include "StatisticsModel/KXStatisticsGUID.h"
#include "StatisticsModel/OrvoStatisticsConn.h"
#include "TestService.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "UIHelpper/Ways.h"
#include "VODScene.h"
#include "PlayerState/OrvoPlayerUtils.h"
#include "platform/Bundle.h"
#include "platform/Bus.h"
#include "platform/Clock.h"
#include "platform/HeldTime.h"
#include "platform/RunLoop.h"
#include "platform/Surroundings.h"
#include "platform/UserDefaults.h"
#include <atomic>
#include <malloc.h>

// An hour of bad luck: whatever happens, the film plays, or the viewer is told or asked what to do.
class HourTest : public QObject
{
    Q_OBJECT
    TestHome home;
    TestService service;
    std::atomic<double> now = 0;                        // requests ask on their own thread
    QStringList reports;                                // all that were made
    QSet<QString> numbers;                              // of heartbeats and waits, each once

    // One hour
    QRandomGenerator random;
    std::unique_ptr<VODScene> scene;
    // Set when event 14 pauses a playing film. While it is true quiet stays at 0, since a picture
    // that stands still is then what the viewer wanted.
    bool isPausedByViewer = false;
    bool isReportDue = false;                           // of a failed opening: another thread looks at the network first
    int quiet = 0;                                      // seconds without anything to see
    int told = 0;                                       // seconds that the viewer has had something to answer
    int second = 0;
    QStringList story;                                  // what happened, for whoever has to find out why

    static Surroundings &phone() { return Surroundings::phone(); }
    static AlertView *question()
    {
        // An alert that is already on its way out counts as gone, or the viewer would answer it
        // twice.
        auto *alert = qobject_cast<AlertView *>(KeyWindow::shared().topView());
        return alert && !alert->get_isLeaving() ? alert : nullptr;
    }
    bool isCovered() const { return question() || scene->small.get_errorView() || scene->small.get_authResultView(); }
    bool isTold() const                                 // ads lie over the panels
    {
        // A page in front counts even during an ad, while panels and the replay view count only
        // once no ad is playing.
        return question() || scene->view.holds.isHeldFor(Holds::PageInFront)
            || (!scene->view.adManager->isADPlaying && (isCovered() || !scene->small.isReplayViewHidden()));
    }

    void tell(int event)
    {
        story << QString("%1: event %2, network %3, phone %4, player %5").arg(second).arg(event).arg(phone().network())
                     .arg(phone().state()).arg(scene->view.videoPlayer->state());
    }
    // With fewer than 15 entries the start is negative and mid() gives the whole story.
    QString latest() const { return story.mid(story.size() - 15).join('\n'); }
    void note(const QVariant &params);
    bool isSettled();                                   // nothing is left to wait for but time
    bool settles();
    void openFilm(bool onNewPage);
    void setFault(const QString &path, const QJsonObject &fault);
    void happen();
    void answer();
    QString complaint();                                // what no viewer may ever see
    QStringList anHour(quint32 seed);

private slots:
    void initTestCase();
    void survivesAnHourOfTrouble();
};

void HourTest::initTestCase()
{
    Bundle::setService(service.url());
    phone().setNetwork(Surroundings::WiFi);
    phone().setRadioTechnology("CTRadioAccessTechnologyLTE");
    phone().setCarrier(Surroundings::Carrier{"Mobile", "460", "cn", "01"});
    ApplicationConfig::configApplicationType("zoderi.iphone");
    RIVONetworkManager::shareInstance();
    UserDefaults::set("GUID", "issued");
    KXStatisticsGUID::sharedGUID();
    // A notification without "params" is noted as a whole.
    for (const char *topic : {"StatisticsModelPlayerNotification", "StatisticsModelPlayerQualityNotification",
                              "StatisticsModelLiveADMonitorNotification", "StatisticsModelRecordNotification",
                              "StatisticsModelPageViewNotification"})
        Bus::subscribe(this, topic, [this](const QVariantMap &data) { note(data.value("params", data)); });
    Ways::makeWebPage = [](const auto &...) { return new BaseViewController; };
    mediaMaker() = [](const QUrl &url, MediaItem::Listener *listener) {
        // The length is static, so it has to be set just before the item is made. Films last 120
        // seconds, which is also the range that event 12 seeks in.
        FakeMedia::length = url.path().startsWith("/media/ad") ? 15 : 120;
        return MediaItemPtr(new NodeMedia(url, listener));
    };
    Clock::set([this] { return now.load(); });
    // From here on delayed calls run only when elapse() lets them, so they follow the simulated
    // seconds and not real time.
    DelayedCalls::hold();
}

void HourTest::note(const QVariant &params)
{
    QVariant report = params;
    if (auto fields = params.toMap(); !fields.isEmpty()) {
        // take() also removes the id from the fields, so the stored report is the same in a second
        // run, while the id still keeps the numbers of different plays apart.
        const QString play = text(fields.take("suuid"));            // new for every play, in every hour
        if (const QString kind = text(fields["act"]); kind == "hb" || kind == "buffer") {
            const QString number = play + ' ' + kind + ' ' + text(fields["idx"]);
            if (numbers.contains(number))
                QTest::qFail(qPrintable("reported twice: " + number + '\n' + latest()), __FILE__, __LINE__);
            numbers << number;
        } else if (fields.value("type") == "noauth") {
            // Either this report or a later one with "t" 0 and "s" 1 but other "f" or "z" values
            // ends the wait that isSettled() keeps up.
            isReportDue = false;
        } else if (fields.value("t") == "0" && fields.value("s") == "1") {
            isReportDue = fields.value("f") == "-1" && fields.value("z") == "1";
        }
        report = fields;
    } else if (QVariantList states = params.toList(); !states.isEmpty()) {
        // Here the id of the play sits in the first entry of the list.
        QVariantMap play = states.first().toMap();
        play.remove("suuid");
        states.first() = play;
        report = states;
    }
    static const QRegularExpression request("seqId=\\w+");       // new for every request
    reports << QString::fromUtf8(QJsonDocument::fromVariant(report).toJson(QJsonDocument::Compact)).remove(request);
}

bool HourTest::isSettled()
{
    DelayedCalls::elapse(0);
    if (isReportDue)
        return false;
    const VODView &view = scene->view;
    // A delayed call of the view can only come due when anHour() moves time on, so waiting longer
    // in real time would change nothing.
    if (DelayedCalls::isWaiting(&view))
        return true;
    // A view that is still loading and has no player yet is waiting for a reply, and that comes in
    // real time.
    const bool isDispatched = view.videoPlayer->state() != KXVideoPlayer::ContentLoading || view.videoPlayer->isExistPlayer();
    return isDispatched && (isTold() || !NodeMedia::all.isEmpty() || DelayedCalls::isWaiting(view.adManager.get()));
}

bool HourTest::settles()
{
    QTimer heart;                                       // so that there is always an event to come
    heart.start(50);
    const QDeadlineTimer end(20000);
    while (!isSettled() && !end.hasExpired()) {
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
        // Outside a running event loop processEvents() need not carry out deleteLater(), so
        // dropped objects are deleted here explicitly.
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    }
    return !end.hasExpired();
}

void HourTest::openFilm(bool onNewPage)
{
    static const QStringList films{"108001", "101001", "102001", "103001"};       // without ads, with, with breaks, a trial
    if (onNewPage || !scene) {
        // The old page must be gone before the next is built. Assigning the new one directly would
        // have both alive for a moment, with their players.
        scene = nullptr;
        isReportDue = false;                            // it went with its page
        scene = std::make_unique<VODScene>();
        if (random.bounded(2))
            scene->page.next = [this] { openFilm(false); };
    }
    isPausedByViewer = false;
    scene->view.setVideoID(films[random.bounded(int(films.size()))]);
}

void HourTest::setFault(const QString &path, const QJsonObject &fault)
{
    // Without a network the fault is dropped, not kept for later. Its random numbers are drawn by
    // then, so the sequence does not depend on the network.
    if (phone().network() != Surroundings::NoNetwork)
        service.set({{path, fault}});
}

void HourTest::happen()
{
    VODView &view = scene->view;
    // Coming back takes up the whole turn, so a stay in the background lasts ten seconds, until
    // the next event.
    if (phone().state() != Surroundings::Active)
        return phone().setState(Surroundings::Active);
    // The upper bound is excluded, so this gives the addresses ending in 2, 3 or 4.
    const auto node = [this] { return QString("127.0.0.%1").arg(random.bounded(2, 5)); };
    const auto times = [this](int most) { return random.bounded(1, most + 1); };
    // Events 0 to 14 have a case of their own. 15, 16 and 17 fall to the default, so things get
    // better in 3 of 18 draws.
    const int event = random.bounded(18);
    tell(event);
    switch (event) {
    case 0: NodeMedia::nodes[node()] = NodeMedia::Dead; break;
    case 1: NodeMedia::nodes[node()] = NodeMedia::Silent; break;
    case 2: setFault("/dispatch/*", {{"status", 500}, {"times", times(9)}}); break;
    case 3: setFault("/dispatch/*", {{"delay", 30}, {"times", times(3)}}); break;
    case 4: setFault("/v6/video/getSource", {{"status", 503}, {"times", times(3)}}); break;
    case 5: setFault("/v6/video/getSource", {{"values", QJsonObject{{"data.reviewState", 1}}}, {"times", 1}}); break;
    case 6: setFault("/video/player", {{"status", 404}, {"times", times(3)}}); break;
    case 7: phone().setNetwork(Surroundings::NoNetwork); break;
    case 8: phone().setNetwork(Surroundings::Cellular); break;
    case 9: phone().setNetwork(Surroundings::WiFi); break;
    case 10: phone().setState(Surroundings::Background); break;
    case 11: openFilm(random.bounded(2)); break;
    case 12:
        // Something that covers the player also keeps the viewer from its controls.
        if (!isCovered())
            view.seekTime(random.bounded(120));
        break;
    case 13:
        if (!isCovered())
            view.videoQualityButtonTapped(1 + random.bounded(2));
        break;
    case 14:
        if (isCovered())
            break;
        isPausedByViewer = view.videoPlayer->isPlayingVideo();
        view.controlEvent(isPausedByViewer ? VODPlayerView::Pause : VODPlayerView::Play);
        break;
    default:                                            // things get better
        NodeMedia::nodes.clear();
        if (phone().network() == Surroundings::NoNetwork)
            phone().setNetwork(Surroundings::WiFi);
    }
}

// The viewer's.
void HourTest::answer()
{
    // What lies on top is answered first: the page in front, then a question, then a panel, and
    // the replay view last.
    SmallControlView &panels = scene->small;
    tell(-1);
    if (scene->view.holds.isHeldFor(Holds::PageInFront))
        scene->view.dismissFeedbackVC();
    else if (AlertView *asked = question(); asked && random.bounded(8) == 0 && asked->get_detailTitle() != "")
        asked->clickDetail();
    else if (asked)
        asked->clickButtonAtIndex(asked->get_otherButtonTitle() != "" && random.bounded(4) != 0);
    else if (ErrorTipsView *panel = panels.get_errorView())
        panel->onErrorAction(panel->get_canComment() && random.bounded(8) == 0 ? ErrorTipsView::Feedback : ErrorTipsView::Retry);
    else if (panels.get_authResultView())
        openFilm(false);
    else
        panels.clickControlButton(BaseControlView::Replay);
    // This replaces the scene, so the panels referred to above must not be used afterwards.
    if (!scene->page.asked.isEmpty())
        openFilm(true);
}

QString HourTest::complaint()
{
    const bool isAway = phone().state() != Surroundings::Active;
    const auto playing = std::count_if(NodeMedia::all.cbegin(), NodeMedia::all.cend(), [](auto *item) { return item->isPlaying; });
    // Two items may exist side by side as long as no more than one of them plays.
    if (playing > 1 || NodeMedia::all.size() > 2)
        return "two players";
    if (playing && isAway)
        return "plays in the background";
    if (playing && isTold())
        return "plays behind a question or a panel";
    if (playing && !static_cast<VHPlayerView &>(scene->view).nonWifiPlayEnable() && phone().network() == Surroundings::Cellular)
        return "plays over the cellular network without asking";
    const int state = scene->view.videoPlayer->state();
    const bool isStill = state == KXVideoPlayer::ContentPaused && !playing && phone().network() != Surroundings::NoNetwork;
    // A paused player with a working network is given 5 seconds without movement. Anything else,
    // such as a lost network, has 200.
    if (quiet > 200 || (quiet > 5 && isStill))
        return "a silent dead end";
    return {};
}

QStringList HourTest::anHour(quint32 seed)
{
    // Every hour starts at the same time and from the same stored state, or two runs of one seed
    // would not give the same reports.
    now = 1458554700;
    random.seed(seed);
    NodeMedia::nodes.clear();
    service.set({});
    for (const int film : {101001, 102001, 103001, 108001})
        ZodeRIWatchedStartTimes::singleton().setWatched(film, 0);
    UserDefaults::remove("rivo_define_flag");
    OrvoPlayerUtils::shareInstance() = {};
    // Seeds 1 and 2 save true, seed 3 saves false.
    ApplicationConfig::saveNonWifiAlter(seed % 3 != 0);             // the question about the cellular network
    OrvoStatisticsConn::postPageViewStatisticsWithNumber("1", "1", {}, {}, "1");        // the viewer comes from home
    // Cleared only after the page view above, which belongs to the preparation.
    reports.clear();
    story.clear();
    numbers.clear();
    quiet = told = 0;

    openFilm(true);
    for (second = 0; second < 3600 && !QTest::currentTestFailed(); ++second) {
        now = now + 1;
        const int moves = NodeMedia::moves;
        DelayedCalls::elapse(1);
        // Passing a second may delete items or change the list, so the loop goes over a copy whose
        // pointers turn null when their item goes.
        for (const QPointer<NodeMedia> &item : QList<QPointer<NodeMedia>>(NodeMedia::all.cbegin(), NodeMedia::all.cend()))
            if (item)
                item->passSecond();
        DelayedCalls::elapse(0);
        if (second % 10 == 0)
            happen();
        const bool isAway = phone().state() != Surroundings::Active;
        // The count reaches 4 in the fourth second in a row, and the viewer answers then and in
        // each further second until nothing is left to answer.
        told = isTold() && !isAway ? told + 1 : 0;
        if (told > 3)
            answer();
        // A pause begun at second 30 ends at 59, one begun at second 50 also at 59.
        if (isPausedByViewer && second % 30 == 29) {
            isPausedByViewer = false;
            scene->view.controlEvent(VODPlayerView::Play);
        }
        // Replies are awaited before anything is judged, so a slow machine does not change what
        // happens in a simulated second.
        const bool isWaitingForEver = !settles();
        quiet = moves != NodeMedia::moves || isTold() || isAway || isPausedByViewer ? 0 : quiet + 1;
        if (const QString wrong = isWaitingForEver ? "waits for ever" : complaint(); !wrong.isEmpty())
            QTest::qFail(qPrintable(QString("seed %1, second %2: %3\n%4").arg(seed).arg(second)
                                        .arg(wrong, latest())), __FILE__, __LINE__);
    }
    scene = nullptr;
    // A question lies in the window and not in the scene, so it would outlast the page and cover
    // the next hour.
    if (AlertView *asked = question())
        asked->dismiss();
    phone().setState(Surroundings::Active);
    phone().setNetwork(Surroundings::WiFi);
    // Players given up with deleteLater() have to be really gone before they are counted.
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    if (!NodeMedia::all.isEmpty())
        QTest::qFail("a player is left", __FILE__, __LINE__);
    reports.sort();                                     // some come from other threads, a moment earlier or later
    return std::exchange(reports, {});
}

// SEEDS=100 tries so many hours, SEED=81 that one alone.
void HourTest::survivesAnHourOfTrouble()
{
    // An unset, zero or unreadable SEED gives 0 and leads to the full run below.
    if (const int seed = qEnvironmentVariableIntValue("SEED")) {
        anHour(seed);
        return;
    }
    const QStringList first = anHour(1);
    // Measured after a first hour, so that what is set up once and kept does not look like a leak.
    const size_t heap = mallinfo2().uordblks;
    QStringList again = anHour(1);
    if (QTest::currentTestFailed())
        return;
    // Two nearly empty lists would also be equal, so the hour must have reported something.
    QVERIFY(first.size() > 1000);
    // The entries are compared before the sizes, so that a failure shows the first report that
    // differs.
    for (int i = 0; i < std::min(first.size(), again.size()); ++i)
        QVERIFY2(first[i] == again[i], qPrintable(QString("%1:\n%2\n%3").arg(i).arg(first[i], again[i])));
    QCOMPARE(first.size(), again.size());
    again.clear();
    QTRY_VERIFY2_WITH_TIMEOUT(mallinfo2().uordblks < heap + 200000, "a leak", 60000);     // idle connections close after 30 s
    // Seed 2 runs in any case. SEEDS=5 runs 2, 3, 4 and 5, since seed 1 has had its turn above.
    for (int seed = 2; seed <= std::max(2, qEnvironmentVariableIntValue("SEEDS")) && !QTest::currentTestFailed(); ++seed)
        anHour(seed);
}

QTEST_MAIN(HourTest)
#include "t_hour.moc"
