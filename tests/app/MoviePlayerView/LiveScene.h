#pragma once
#include "../OrvoPlayer/FakeMedia.h"
#include "FaceWindow.h"
#include "MainView/MainViewController.h"
#include "NetworkModel/RIVONetworkManager.h"
#include "PlayerState/OrvoPlayerUtils.h"
#include "ServiceApi/ApplicationConfig.h"
#include "StatisticsModel/KXStatisticsGUID.h"
#include "StatisticsModel/ReportText.h"
#include "TestService.h"
#include "UIHelpper/Alerts/AlertView.h"
#include "UIHelpper/Alerts/Toast.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "UIHelpper/Pages/ModalStack.h"
#include "UIHelpper/Ways.h"
#include "platform/Bundle.h"
#include "platform/Bus.h"
#include "platform/HeldTime.h"
#include "platform/RunLoop.h"
#include "platform/Surroundings.h"
#include "platform/UserDefaults.h"

// What the tests of live pages stand on: the service, the tabs, endless media and the reports. Time passes only by `elapse`.
class LiveScene : public QObject
{
protected:
    TestHome home;
    TestService service;
    std::unique_ptr<ModalStack> pages;
    QStringList reports;                                // in short; see `note`
    QString everythingReported;

    static Surroundings &phone() { return Surroundings::phone(); }
    static FakeMedia *media() { return FakeMedia::current; }
    static QString toast() { return toastOn(MainViewController::singleton()); }
    static AlertView *question()
    {
        auto *alert = qobject_cast<AlertView *>(KeyWindow::shared().topView());
        return alert && !alert->get_isLeaving() ? alert : nullptr;
    }
    static bool until(const std::function<bool()> &condition)
    {
        return QTest::qWaitFor([&] { DelayedCalls::elapse(0); return condition(); }, 20000);
    }
    static bool plays()                                 // the stream that is being opened
    {
        if (!until([] { return media() && !media()->isPlaying; }))
            return false;
        media()->listener->mediaDidLoad();
        return media()->isPlaying;
    }
    static void watch(int seconds)
    {
        while (seconds--)
            media()->playTo(media()->time > 0 ? media()->time + 1 : 0.1);
    }
    static void failMedia(MediaItem::Listener::Failure how)
    {
        media()->listener->mediaDidFail(how, {urlErrorDomain, UrlErrorCannotConnect, "refused", "no answer"});
    }
    QStringList take(const QString &kinds = {}) { return std::exchange(reports, {}).filter(QRegularExpression("^(" + kinds + ")")); }
    void change(const QString &path, const QJsonObject &values) { service.set({{path, QJsonObject{{"values", values}}}}); }

    void setUpScene()
    {
        Bundle::setService(service.url());
        phone().setNetwork(Surroundings::WiFi);
        phone().setRadioTechnology("CTRadioAccessTechnologyLTE");
        ApplicationConfig::configApplicationType("zoderi.iphone");
        RIVONetworkManager::shareInstance();
        UserDefaults::set("GUID", "issued");
        KXStatisticsGUID::sharedGUID();
        Ways::homeTab = Ways::searchTab = Ways::cardsTab = Ways::offlineTab = Ways::userTab = [] { return new BaseViewController; };
        for (const char *topic : {"StatisticsModelPlayerNotification", "StatisticsModelPlayerQualityNotification",
                                  "StatisticsModelLiveADMonitorNotification", "StatisticsModelRecordNotification"})
            Bus::subscribe(this, topic, [this](const QVariantMap &data) { note(data.value("params", data)); });
        FakeMedia::length = 0;
        DelayedCalls::hold();
    }
    void beginCase()
    {
        FakeMedia::install();
        service.renew();
        pages = std::make_unique<ModalStack>(MainViewController::singleton());
        KeyWindow::shared().rootViewController = pages.get();
        reports.clear();
    }
    void endCase()
    {
        MainViewController::singleton()->clearForNewPlayer();
        QVERIFY(!question());
        QCOMPARE(FakeMedia::alive, 0);
        QCOMPARE(pages->get_interfaceOrientation(), 1);
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        KeyWindow::shared().rootViewController = nullptr;
        pages.reset();
        phone().setState(Surroundings::Active);
        phone().setNetwork(Surroundings::WiFi);
        phone().setOrientation(Surroundings::Portrait);
        OrvoPlayerUtils::shareInstance() = {};
        ApplicationConfig::saveNonWifiAlter(true);
        UserDefaults::remove("rivo_define_flag");
    }

private:
    void note(const QVariant &params)
    {
        everythingReported += reportJson(params);
        const QVariantList states = params.toList();
        const QVariantMap report = states.isEmpty() ? params.toMap() : states.first().toMap();
        const auto add = [&](const QString &name, std::initializer_list<const char *> keys) {
            QStringList words{name};
            for (const char *key : keys)
                words << text(report[key]);
            reports << words.join(' ').simplified();
        };
        QStringList acts;
        for (const QVariant &state : states.mid(1))
            acts << text(state.toMap()["act"]);
        if (!states.isEmpty())
            add("play " + acts.join(','), {"bid", "pt", "lid"});
        else if (report.contains("si"))
            add("quality", {"s", "f", "z", "a", "e"});
        else if (report.contains("r"))
            add("stall", {"r", "e", "ex"});
        else if (text(report["act"]) == "aplay" || text(report["act"]) == "heartbeat")
            add(text(report["act"]), {"idx", "bid", "pt", "vid", "lid"});
        else if (text(report["error_code"]).startsWith("20.") || text(report["error_code"]) == "01.100004")
            reports << "record " + text(report["error_code"]) + ' ' + text(report["error_detail"]).section("____", 0, 1);
    }
};
