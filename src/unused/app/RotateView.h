#pragma once
#include "UIHelpper/Views/Shows.h"
#include "platform/Weak.h"
#include <QRectF>
#include <QtQml/qqmlregistration.h>

class RotateView;

class RotateViewDelegate : public Delegate
{
public:
    virtual bool rotateViewShouldAutorotateToInterfaceOrientation(RotateView *, int /*orientation*/) { return true; }
    virtual void rotateInterfaceOrientationChange(int /*orientation*/, bool /*applyTransform*/) {}
};

// A view that follows the phone by turning itself, over a page that stays upright. Orientations count as in Surroundings.
class RotateView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(RotateView, bool, isAnimated)                 // the next changes take 0.3 s
    SHOWS(RotateView, QPointF, center)                  // in what it lies on
    SHOWS(RotateView, QSizeF, bounds)
    SHOWS(RotateView, double, angle)                    // radians, clockwise
    SHOWS(RotateView, double, scale, 1)
    SHOWS(RotateView, QPointF, translation)             // along its own turned axes
public:
    explicit RotateView(const QRectF &frame = {}, QObject *parent = nullptr);
    Weak<RotateViewDelegate> delegate;
    int lastOrientation = 1;
    int supportedOrientations;                          // a sum of 1 << orientation
    double portraitScale = 1, landscapeScale = 1;
    QSizeF portraitSize, landscapeSize;
    QPointF portraitOffset, landscapeOffset;

    virtual void addNotification();
    virtual void removeNotification();
    int currentOrientation() const;
    static double angleForOrientation(int orientation);
    double scaleForOrientation(int orientation) const { return isUpright(orientation) ? portraitScale : landscapeScale; }
    void setOrientation(int orientation, bool animated);                        // not while players are locked
    void setOrientation(int orientation, bool animated, bool applyTransform);   // the frame alone: its page turns
    bool isTransformed() const { return angle != 0 || scale != 1 || !translation.value().isNull(); }

private:
    static bool isUpright(int orientation) { return orientation == 1 || orientation == 2; }
    void orientationChange();
    void beginChange(int orientation, bool animated, bool applyTransform);
};
