#pragma once
#include "MoviePlayerView/Widgets/ADPlay/ADPauseView.h"
#include "MoviePlayerView/Widgets/ADPlay/BaseADControlView.h"
#include "OrvoPlayer/KXVideoQueuePlayerViewTemple.h"

// Where ads play, over the film, with a layer of controls for portrait and one for full screen. While the film is paused
// it is as large as the picture it shows then, so that the film's controls can be reached.
class KXADView : public KXVideoQueuePlayerViewTemple, private ADControlViewDelegate
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(KXADView, BaseADControlView *, controlView)   // none until the first `setFullScreen`
    SHOWS(KXADView, ADPauseView *, pauseView)
    OWNS(SmallADControlView, smallControlView)
    OWNS(LargeADControlView, largeControlView)
public:
    enum Event {
        Return = 0, Detail = 1, SkipAD = 3, PauseImage = 4, PauseClosed = 5, Portrait = 6, FullScreen = 7, VIPSkip = 8
    };
    explicit KXADView(QObject *parent = nullptr);
    void setFullScreen(bool full);

    void showDetailView(bool hasDetail) override;
    void showSurplusTime(bool show) override;
    void setSurplusTime(int seconds) override;
    void showPauseAD(const Url &image) override;
    void hidePauseAD() override;
    void playerOver() override;
private:
    void ADControlViewButtonCallback(int code) override;
    void send(std::initializer_list<int> events);
    std::array<BaseADControlView *, 2> layers() const { return {smallControlView, largeControlView}; }
};
