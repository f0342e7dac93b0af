#pragma once
#include "UIHelpper/Pages/BaseViewController.h"
#include "UIHelpper/Widgets/CustomPullToRefreshView.h"

// The base of most pages: it may have refresh views and the member's banner.
class PhoneCategoryViewController : public BaseViewController
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(PhoneCategoryViewController, CustomPullToRefreshView *, topRefreshView)
    SHOWS(PhoneCategoryViewController, CustomPullToRefreshView *, bottomRefreshView)
    SHOWS(PhoneCategoryViewController, QString, vipImage)   // the address of the banner
public:
    explicit PhoneCategoryViewController(QObject *parent = nullptr);
    CustomPullToRefreshView *createTopRefresh(CustomPullToRefreshDelegate *delegate);
    CustomPullToRefreshView *createBottomRefresh(CustomPullToRefreshDelegate *delegate);
    virtual void processMemeoryWarning() {}
    void setVipImage();                                 // of the signed-in user, for VipButton { url: view.vipImage }
};
