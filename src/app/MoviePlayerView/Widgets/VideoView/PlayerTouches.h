#pragma once
#include "platform/Weak.h"
#include <QObject>
#include <QPointF>
#include <QtQml/qqmlregistration.h>

class BaseControlView;

// A video view answers what it has. As it stands here, there are the volume pan and the taps.
class PlayerTouchesDelegate : public Delegate
{
public:
    virtual bool takesTouches() const { return true; }
    virtual bool takesPanFrom(const QPointF &) const { return true; }
    virtual void touchBegins() {}
    virtual bool touchEnds(bool /*wasSeekPan*/) { return false; }       // true: it is dealt with, and no tap
    virtual void touchIsCancelled() {}

    // The layer whose slider and large time follow a pan across the picture, and the seconds that the slider stands for.
    struct Seekable { BaseControlView *layer = nullptr; double duration = 0; };
    virtual Seekable seekable() const { return {}; }
    virtual void seekPanMoves(double /*seconds*/) {}

    virtual void panVolume(bool up);                    // the phone's, by a step
    virtual void SingleTouch() {}                       // 0.3 s after a tap
    virtual bool isSwipeTap() const { return false; }   // one that changes nothing
    virtual void doubleTap() {}
};

// What the viewer does on the picture: across it for another position, up and down for the volume, one tap or two.
// The looks feed it by Touches { view: root.view.touches }.
class PlayerTouches : public QObject
{
    Q_OBJECT
    QML_ELEMENT
public:
    using QObject::QObject;
    Weak<PlayerTouchesDelegate> delegate;
    bool isFirstOfTwoTapsSingle = false;                // for a view that has no use for two

    Q_INVOKABLE void touchesBegan(const QPointF &location);
    Q_INVOKABLE void touchesMoved(const QPointF &location);
    Q_INVOKABLE void touchesEnded(int tapCount);        // 0: the finger moved
    Q_INVOKABLE void touchesCancelled();
    void pressKey(int key);                             // does as a finger: the arrows seek, the space bar pauses, Return taps

    bool isSeekPan() const { return m_gestureType == SeekPan; }
    void forgetPan() { m_gestureType = NoGesture; }

private:
    enum Gesture { NoGesture = 0, VolumePan = 1, SeekPan = 3 };
    void panPosition(const PlayerTouchesDelegate::Seekable &video, double points);

    QPointF m_originalLocation;                         // of the pan, at its last step; null before the first
    Gesture m_gestureType = NoGesture;
};
