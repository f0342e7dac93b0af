#pragma once
#include "UIHelpper/Pages/PhoneCategoryViewController.h"
#include "UIHelpper/Pages/SlideSwitchView.h"

// The home tab: the viewer's channels side by side.
class RecommendViewController : public PhoneCategoryViewController, public SlideSwitchViewDelegate
{
    Q_OBJECT
    QML_ELEMENT
    OWNS(SlideSwitchView, slideSwitchView)
public:
    explicit RecommendViewController(QObject *parent = nullptr);
    void showChannel(qint64 channelId);                 // nothing happens when the viewer hasn't got it

    void viewDidLoad() override;
    void viewDidAppear(bool animated) override;

private:
    void channelManageAction();
    void followChannelEditor();

    int numberOfTab(SlideSwitchView *view) override;
    QString slideSwitchViewIndexOfTab(SlideSwitchView *view, int index) override;
    BaseViewController *slideSwitchViewIndexOfContent(SlideSwitchView *view, int index) override;
    QString slideSwitchViewSubIconOfTab(SlideSwitchView *view, int index) override;
    void slideSwitchViewControllerShow(SlideSwitchView *view, BaseViewController *page, bool show) override;
};
