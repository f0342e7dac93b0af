#pragma once
#include "FaceWindow.h"
#include "MainView/MainViewController.h"
#include "NetworkModel/RIVONetworkManager.h"
#include "OfflinePages/List/OfflineStoreTableViewController.h"
#include "SampleDownloads.h"
#include "ServiceApi/ApplicationConfig.h"
#include "TestService.h"
#include "UIHelpper/Alerts/AlertView.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "UIHelpper/Pages/ModalStack.h"
#include "UIHelpper/Ways.h"
#include "platform/Bundle.h"
#include "platform/RunLoop.h"
#include "platform/Surroundings.h"

// The application's window with the offline tab selected, on the real engine and a sample service.
class OfflineScene
{
public:
    explicit OfflineScene(Ways::MakePage tab)
    {
        Bundle::setService(service.url());
        ApplicationConfig::configApplicationType("zoderi.iphone");
        setNetwork(Surroundings::WiFi);
        Ways::offlineTab = std::move(tab);
        pages = std::make_unique<ModalStack>(MainViewController::singleton());
        KeyWindow::shared().rootViewController = pages.get();
        window = std::make_unique<FaceWindow>(&KeyWindow::shared());
    }
    ~OfflineScene() { KeyWindow::shared().rootViewController = nullptr; }

    static void setNetwork(Surroundings::Network network)
    {
        Surroundings::phone().setNetwork(network);
        RIVONetworkManager::shareInstance()->updateInterfaceWithReachability();
        QCoreApplication::processEvents();
    }
    void holdDownloads() { service.set({{"/media/*", QJsonObject{{"stall", 500000}, {"rate", 0}}}}); }
    void freeDownloads() { service.set({{"/media/*", QJsonObject{{"rate", 0}}}}); }
    FileModelPtr start(int episode) { return SampleDownloads::start(service.url(), episode); }
    void enter() { MainViewController::singleton()->setCurrentIndex(3); }
    void reset()
    {
        MainViewController *const root = MainViewController::singleton();
        root->dismissViewController(false);
        root->contentController()->popToRootViewController(false);
        SampleDownloads::deleteAll();
        setNetwork(Surroundings::WiFi);
        root->setCurrentIndex(0);
        service.set({});
    }

    template<typename Condition> static bool comesTo(Condition condition)
    {
        return QTest::qWaitFor([&] { return condition() || (DelayedCalls::elapse(0.5), false); }, 40000);
    }
    template<class Page = OfflineStoreTableViewController> Page *front() const { return qobject_cast<Page *>(pages->frontPage()); }
    template<class Page> Page *arrives() const
    {
        return QTest::qWaitFor([this] { return front<Page>() && front<Page>()->appearance() == Page::Appeared; }, 20000) ? front<Page>() : nullptr;
    }
    // Once it stands still in the window, and for longer than between two steps of a movement.
    bool tap(const QString &name)
    {
        QPointF before(-1, -1);
        QDeadlineTimer still;
        return QTest::qWaitFor([&] {
            window->grabWindow();
            const QQuickItem *const item = window->shown(name);
            const QPointF now = item ? item->mapToScene(item->boundingRect().center()) : QPointF(-1, -1);
            if (std::exchange(before, now) != now)
                still.setRemainingTime(50);
            return still.hasExpired() && QRect({}, window->size()).contains(now.toPoint());
        }, 20000) && window->tap(name);
    }
    QString label(const QString &name) const { return window->shown(name) ? window->shown(name)->property("text").toString() : "not shown"; }
    static QString keys(const OfflineList *list)
    {
        QStringList all;
        for (const OfflineRow &row : list->all())
            all << row.key;
        return all.join(',');
    }
    // What the alert says; it is gone afterwards.
    static QString answer(int button)
    {
        QPointer<AlertView> alert;
        if (!QTest::qWaitFor([&] { return bool(alert = qobject_cast<AlertView *>(KeyWindow::shared().topView())); }, 20000))
            return "no alert";
        const QString said = alert->message;
        alert->clickButtonAtIndex(button);
        return QTest::qWaitFor([&] { return !alert; }, 20000) ? said : "it stays";
    }

    TestHome home;
    TestService service;
    std::unique_ptr<ModalStack> pages;
    std::unique_ptr<FaceWindow> window;
};
