#pragma once
#include "DownloadModel/DownloadDelegates.h"
#include "MainView/MainViewController.h"
#include "ServiceApi/ApplicationConfig.h"
#include "ServiceApi/ModuleConfig.h"

// The application's answers to the download engine.
class AppDownloadDelegate : public DownloadConfigDelegate
{
public:
    std::function<void()> backgroundSessionCompletionHandler;   // of whoever woke the application for the session's events

    bool getIPv6Download() override { return flag(ApplicationConfig::singleton().moduleConfig()->IPv6Config->downloader); }
    bool getNonWifiDownload() override { return ApplicationConfig::singleton().isNonWifiDownload; }
    void saveNonWifiDownload(bool allowed) override { ApplicationConfig::singleton().isNonWifiDownload = allowed; }
    void sessionDidFinishEvents() override
    {
        if (const auto handler = std::exchange(backgroundSessionCompletionHandler, {}))
            handler();
    }
    void addRedView() override
    {
        MainViewController *root = MainViewController::singleton();
        root->addRedViewAtIndex(root->tabBar()->indexOf(Ways::offlineTab));
    }
};
