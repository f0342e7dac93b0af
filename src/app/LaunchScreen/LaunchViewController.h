#pragma once
#include "UIHelpper/Pages/BaseViewController.h"

// What the application starts with, over the home page: its own picture, then the ad if there is one on the device.
class LaunchViewController : public BaseViewController
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(LaunchViewController, QString, launchPicture)
    SHOWS(LaunchViewController, QString, launchImageView)       // the ad's address
    SHOWS(LaunchViewController, bool, hasSkipButton)
    SHOWS(LaunchViewController, bool, hasDetailButton)
    SHOWS(LaunchViewController, bool, isBlurred)
    SHOWS(LaunchViewController, bool, isLeaving)                // fades for a second
public:
    using BaseViewController::BaseViewController;
    void viewDidLoad() override;
    void clean() override;
    bool shouldAutorotate() const override { return false; }

    Q_INVOKABLE void skipButtonClick();
    Q_INVOKABLE void goBack() { if (hasSkipButton) skipButtonClick(); }
    Q_INVOKABLE void detailButtonClick();

private:
    void action();
    bool loadLaunchImage();
    void postADMonitor(const QVariant &urls) const;
    void dismissAnimation();
    void leave();
    QVariantMap m_launchDic;
};
