#pragma once
#include "OrvoPlayer/KXVideoPlayerLayerView.h"
#include "platform/Weak.h"

class KXVideoQueuePlayerViewDelegate : public Delegate
{
public:
    virtual void KXADViewButtonEvent(int /*event*/) {}
};

// The base of the views that ads play in. Who manages the ads calls the hooks.
class KXVideoQueuePlayerViewTemple : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    OWNS(KXVideoPlayerLayerView, playerLayerView)
public:
    using QObject::QObject;
    void setDelegate(KXVideoQueuePlayerViewDelegate *delegate) { m_delegate = delegate; }

    virtual void showDetailView(bool /*hasDetail*/) {}
    virtual void showSurplusTime(bool /*show*/) {}
    virtual void setSurplusTime(int /*seconds*/) {}
    virtual void showPauseAD(const QUrl & /*image*/) {}
    virtual void hidePauseAD() {}
    virtual void playerOver() {}
protected:
    Weak<KXVideoQueuePlayerViewDelegate> m_delegate;
};
