#pragma once
#include "FaceWindow.h"
#include "PlainPages.h"
#include "MainView/MainViewController.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "ServiceApi/UserInfoData.h"
#include "TestService.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "UIHelpper/Pages/ModalStack.h"
#include "WebWait.h"
#include "platform/Bundle.h"
#include "platform/NotificationCenter.h"
#include <QNetworkAccessManager>
#include <QNetworkReply>

// The application's window with empty tabs, and the service whose pages it shows.
struct WebScene
{
    WebScene()
    {
        Bundle::setService(service.url());
        fillWaysWithPlainPages();
    }
    ~WebScene() { closeWindow(); }
    void openWindow()
    {
        pages = std::make_unique<ModalStack>(MainViewController::singleton());
        KeyWindow::shared().rootViewController = pages.get();
        window = std::make_unique<FaceWindow>(&KeyWindow::shared());
        service.set({});
        service.clearLog();
    }
    void closeWindow()
    {
        while (QObject *view = KeyWindow::shared().topView())
            KeyWindow::shared().removeSubview(view);
        KeyWindow::shared().rootViewController = nullptr;
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        window.reset();
        pages.reset();
        UserInfoAccesser::saveUserTicket({});
        UserInfoAccesser::saveUserData(nullptr);
    }

    QString address(const QString &path) const { return service.url().resolved(QUrl(path)).toString(); }
    QString strangers(const QString &path) const { return address(path).replace("127.0.0.1", "127.0.0.2"); }
    static PhoneNavigationViewController *tab() { return MainViewController::singleton()->contentController(); }

    // As the service's user "guest", who is no member. Gives the ticket.
    QString signIn()
    {
        QNetworkAccessManager network;
        const auto get = [&](const QString &path) {
            QNetworkReply *reply = network.get(QNetworkRequest(address(path)));
            waitInLoop([&] { return reply->isFinished(); });
            return reply;
        };
        const QString ticket = QUrlQuery(get("/user/platform")->url()).queryItemValue("ticket");
        const QJsonDocument user = QJsonDocument::fromJson(get("/v1/user/getUserInfo?ticket=" + ticket)->readAll());
        UserInfoAccesser::saveUserTicket(ticket);
        const auto record = std::make_shared<UserInfoData>();
        record->uid = user["data"]["uid"].toVariant();
        record->nickname = user["data"]["nickname"].toVariant();
        record->ticket = ticket;
        UserInfoAccesser::saveUserData(record);
        NotificationCenter::post("turnOnUpload");
        return ticket;
    }

    TestHome home;
    TestService service;
    std::unique_ptr<ModalStack> pages;
    std::unique_ptr<FaceWindow> window;
};

// The notifications of some names, in order: "NAME OBJECT".
struct Posted : QObject
{
    explicit Posted(const QStringList &names)
    {
        for (const QString &name : names)
            NotificationCenter::observe(this, name, [this](const Notification &posted) {
                QStringList words{posted.name, posted.object.toString()};
                for (const auto &[key, value] : posted.object.toMap().toStdMap())
                    words << key + '=' + value.toString();
                all << words.join(' ').simplified();
            });
    }
    QStringList take() { return std::exchange(all, {}); }
    QStringList all;
};
