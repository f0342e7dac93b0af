#pragma once
#include "MainView/LaunchAd/LaunchAdRequest.h"
#include "MainView/Steps.h"
#include "UIHelpper/Pages/ModalStack.h"

// The application as a whole: how it starts, comes to the front, leaves it and ends, and what reaches it from outside.
// The program makes one.
class AppDelegate : public QObject
{
public:
    AppDelegate();
    ~AppDelegate() override;
    static AppDelegate *shared();

    std::function<void(ModalStack *pages)> showWindow;
    std::function<void()> showLaunchView;               // over the first page, unless a link opens another
    void didFinishLaunching(const QString &link = {});          // the link it was started with

    Steps<> launch, becomeActive, enterBackground, terminate;
    LaunchAdRequest launchAd;

private:
    void networkChanged(bool isAskedFor);
    void secretsArrived();
    std::unique_ptr<ModalStack> m_pages;
    QString m_launchLink;
    QString m_network;                                  // as last told
};
