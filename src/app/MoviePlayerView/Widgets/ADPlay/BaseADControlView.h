#pragma once
#include "MoviePlayerView/Widgets/ADPlay/ADVolumeView.h"
#include "platform/Weak.h"

class ADControlViewDelegate : public Delegate
{
public:
    virtual void ADControlViewButtonCallback(int /*code*/) {}      // see BaseADControlView::Button
};

// The controls over an ad that plays. What the viewer taps goes to the delegate.
class BaseADControlView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("There is one in portrait and one in full screen.")
    SHOWS(BaseADControlView, QString, surplusButton, QStringLiteral("广告"))    // the countdown, which leads to the details
    SHOWS(BaseADControlView, bool, hasAdDetail)
    SHOWS(BaseADControlView, bool, isButtonHidden)      // countdown, mute and membership
    OWNS(ADVolumeView, volumeButton)
public:
    enum Button { Back = 0, SmallDetail = 1, LargeDetail = 2, LeaveFullScreen = 3, FullScreen = 4, Skip = 5, VIPSkip = 6 };
    using QObject::QObject;
    void setDelegate(ADControlViewDelegate *delegate);

    void setSurplusTime(int seconds);                   // below 0: no number
    void showButton() { isButtonHidden = false; }
    void hideButton() { isButtonHidden = true; }
    void hasDetailEvent(bool hasNone);
    void playOver() { volumeButton->resumeSound(false); }

    void skipAD() { clickButtonType(Skip); }
    Q_INVOKABLE void clickControlButton() { clickButtonType(Back); }
    Q_INVOKABLE void clickSmallView() { clickButtonType(LeaveFullScreen); }
    Q_INVOKABLE void clickLargeVeiw() { clickButtonType(FullScreen); }
    Q_INVOKABLE void vipSkipButtonAction() { clickButtonType(VIPSkip); }
    Q_INVOKABLE virtual void showAdDetail() = 0;
protected:
    void clickButtonType(int code);
private:
    void freshTitle();
    Weak<ADControlViewDelegate> m_delegate;
    int m_surplusTime = -1;
};

class SmallADControlView : public BaseADControlView
{
    Q_OBJECT
    QML_ELEMENT
public:
    using BaseADControlView::BaseADControlView;
    void showAdDetail() override;
};

class LargeADControlView : public BaseADControlView
{
    Q_OBJECT
    QML_ELEMENT
public:
    using BaseADControlView::BaseADControlView;
    void showAdDetail() override;
};
