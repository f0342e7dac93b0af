#include "MoviePlayerView/Widgets/ADPlay/KXADView.h"
#include "platform/NotificationCenter.h"
#include "platform/Url.h"

KXADView::KXADView(QObject *parent) : KXVideoQueuePlayerViewTemple(parent)
{
    showSurplusTime(false);
    NotificationCenter::observe(
        this, QStringLiteral("notifyHideADPause"), [this](const Notification &) { send({PauseClosed}); });
}

void KXADView::setFullScreen(bool full)
{
    if (controlView)
        controlView->setDelegate(nullptr);
    controlView = full ? static_cast<BaseADControlView *>(largeControlView) : smallControlView;
    controlView->setDelegate(this);
    if (pauseView)
        pauseView->isLarge = full;
}

void KXADView::showDetailView(bool hasDetail)
{
    for (BaseADControlView *layer : layers())
        layer->hasDetailEvent(!hasDetail);
}

void KXADView::showSurplusTime(bool show)
{
    for (BaseADControlView *layer : layers())
        show ? layer->showButton() : layer->hideButton();
}

void KXADView::setSurplusTime(int seconds)
{
    for (BaseADControlView *layer : layers())
        layer->setSurplusTime(seconds);
}

void KXADView::playerOver()
{
    for (BaseADControlView *layer : layers())
        layer->playOver();
}

void KXADView::showPauseAD(const Url &image)
{
    auto *panel = new ADPauseView(this);
    panel->adImage = QString::fromLatin1(addressToSend(image));
    panel->isLarge = controlView == largeControlView;
    panel->adBlcok = [this](int code) { send({code == ADPauseView::Closed ? PauseClosed : PauseImage}); };
    replaceView(pauseView, panel);
    isHidden = false;
}

void KXADView::hidePauseAD()
{
    isHidden = true;
    replaceView(pauseView, static_cast<ADPauseView *>(nullptr));
}

void KXADView::ADControlViewButtonCallback(int code)
{
    switch (code) {
    case BaseADControlView::Back: return send({Return});
    case BaseADControlView::SmallDetail: return send({Detail});
    case BaseADControlView::LargeDetail: return send({Portrait, Detail});
    case BaseADControlView::LeaveFullScreen: return send({Portrait});
    case BaseADControlView::FullScreen: return send({FullScreen});
    case BaseADControlView::Skip: return send({SkipAD});
    case BaseADControlView::VIPSkip: return send({Portrait, VIPSkip});
    }
}

void KXADView::send(std::initializer_list<int> events)
{
    const QPointer alive(this);
    for (const int event : events)
        if (alive && m_delegate)
            m_delegate->KXADViewButtonEvent(event);
}

#include "moc_KXADView.cpp"
