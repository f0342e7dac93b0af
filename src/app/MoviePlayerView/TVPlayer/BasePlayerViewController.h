#pragma once
#include "MoviePlayerView/Widgets/Hosts/PlayerHost.h"
#include "UIHelpper/Pages/BaseViewController.h"

// A page that hosts its player itself.
class BasePlayerViewController : public BaseViewController, public PlayerHost
{
    Q_OBJECT
public:
    using BaseViewController::BaseViewController;
    ~BasePlayerViewController() override { hideHUD(); }
    void viewDidLoad() override;
    bool isNetConnected();                              // without a network the viewer is told
protected:
    void removeObservers();
};
