#pragma once
#include "UIHelpper/Pages/BaseViewController.h"

// Products of the application store, inside the application.
class AppStoreUtil
{
public:
    static AppStoreUtil &shareInstance();
    // The page of the item that the address names ("…/id123456"), over `controller`. `completion` runs as the viewer
    // closes it, or at once where the address names none.
    void openInAppAppStoreWithUrl(const QString &url, BaseViewController *controller, std::function<void()> completion = {});
};
