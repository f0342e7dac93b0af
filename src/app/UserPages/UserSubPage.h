#pragma once
#include "UIHelpper/Pages/PhoneCategoryViewController.h"

QString userPagesSetting(const QString &key);           // from UserPages.plist

// A page that the user centre leads to: it takes the whole screen, and may show the member's banner.
class UserSubPage : public PhoneCategoryViewController
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(UserSubPage, bool, hasVipButton)
public:
    using PhoneCategoryViewController::PhoneCategoryViewController;
    void viewWillAppear(bool animated) override;
    void viewWillDisappear(bool animated) override;
    Q_INVOKABLE void vipAction();
protected:
    void showVipButtonIfWanted();
    void push(BaseViewController *page);
};
