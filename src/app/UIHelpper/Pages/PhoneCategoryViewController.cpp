#include "UIHelpper/Pages/PhoneCategoryViewController.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "ServiceApi/UserInfoData.h"
#include "platform/NotificationCenter.h"

PhoneCategoryViewController::PhoneCategoryViewController(QObject *parent) : BaseViewController(parent)
{
    NotificationCenter::observe(this, memoryWarningNotification, [this](const Notification &) { processMemeoryWarning(); });
}

CustomPullToRefreshView *PhoneCategoryViewController::createTopRefresh(CustomPullToRefreshDelegate *delegate)
{
    return new CustomPullToRefreshView(CustomPullToRefreshView::Top, delegate, this);
}

CustomPullToRefreshView *PhoneCategoryViewController::createBottomRefresh(CustomPullToRefreshDelegate *delegate)
{
    return new CustomPullToRefreshView(CustomPullToRefreshView::Bottom, delegate, this);
}

void PhoneCategoryViewController::setVipImage()
{
    vipImage = text(UserInfoAccesser::getUserInfo()->vipInfo->vipDescImg);
}
