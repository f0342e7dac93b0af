#pragma once
#include "OrvoPlayer/KXVideoPlayerLayerView.h"
#include "platform/Url.h"
#include "platform/Weak.h"
#include <QPointer>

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
    SHOWS(KXVideoQueuePlayerViewTemple, bool, isHidden)
public:
    using QObject::QObject;
    void setDelegate(KXVideoQueuePlayerViewDelegate *delegate) { m_delegate = delegate; }

    virtual void showDetailView(bool /*hasDetail*/) {}
    virtual void showSurplusTime(bool /*show*/) {}
    virtual void setSurplusTime(int /*seconds*/) {}
    virtual void showPauseAD(const Url & /*image*/) {}
    virtual void hidePauseAD() {}
    virtual void playerOver() {}
signals:
    void slideIn();                                     // 0.4 s, from below
    void slideOut();                                    // 0.4 s, upwards
protected:
    Weak<KXVideoQueuePlayerViewDelegate> m_delegate;
};
