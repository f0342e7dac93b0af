/*
 * Turns a view after the phone by publishing bounds, angle, scale and translation. A notification
 * leads to orientationChange, which checks the mask and the delegate and then calls
 * setOrientation. lastOrientation ties these together: it tells whether anything changed and
 * stands in when the phone gives no usable reading.
 */
#include "unused/app/RotateView.h"
#include "ServiceApi/ApplicationConfig.h"
#include "platform/Device.h"
#include "platform/NotificationCenter.h"
#include "platform/Surroundings.h"
#include <numbers>

// 26 is 2 + 8 + 16, orientations 1, 3 and 4; a tablet's 30 adds 4, which is orientation 2.
RotateView::RotateView(const QRectF &frame, QObject *parent)
    : QObject(parent), supportedOrientations(Device::isPad() ? 30 : 26), portraitSize(frame.size()), landscapeSize(frame.size())
{
    center = frame.center();
    bounds = frame.size();
    RotateView::addNotification();
}

void RotateView::addNotification()
{
    // Removing first keeps repeated calls from piling up observers.
    RotateView::removeNotification();
    NotificationCenter::observe(this, orientationNotification, [this](const Notification &) { orientationChange(); });
}

void RotateView::removeNotification() { NotificationCenter::remove(this, orientationNotification); }

int RotateView::currentOrientation() const
{
    const int phone = Surroundings::phone().orientation();
    // A reading outside 1 to 4 keeps the last orientation, and 2 is taken as 1. With 3 as the
    // last, a reading of 5 gives 3.
    return phone < 1 || phone > 4 ? lastOrientation : isUpright(phone) ? 1 : phone;
}

double RotateView::angleForOrientation(int orientation)
{
    using std::numbers::pi;
    return orientation == 2 ? pi : orientation == 3 ? pi / 2 : orientation == 4 ? -pi / 2 : 0;
}

void RotateView::orientationChange()
{
    const int wanted = currentOrientation();
    if (wanted == lastOrientation)
        return;
    // The delegate is asked only about orientations in the mask, and without a delegate the mask
    // decides alone.
    const bool isAllowed = supportedOrientations & (1 << wanted)
        && (!delegate || delegate->rotateViewShouldAutorotateToInterfaceOrientation(this, wanted));
    setOrientation(isAllowed ? wanted : lastOrientation, true);
}

void RotateView::beginChange(int orientation, bool animated, bool applyTransform)
{
    // Stored before the delegate is told, so that a delegate reading it finds the new value.
    // isAnimated likewise precedes the changes it governs.
    lastOrientation = orientation;
    if (delegate)
        delegate->rotateInterfaceOrientationChange(orientation, applyTransform);
    isAnimated = animated;
    bounds = isUpright(orientation) ? portraitSize : landscapeSize;
}

void RotateView::setOrientation(int orientation, bool animated)
{
    if (ApplicationConfig::singleton().isLock)
        return;
    beginChange(orientation, animated, true);
    const QPointF offset = isUpright(orientation) ? portraitOffset : landscapeOffset;
    angle = angleForOrientation(orientation);
    scale = scaleForOrientation(orientation);
    // The translation runs along the turned axes, so the sign is swapped at 2 and 3. An offset
    // then moves the view the same way on the screen at 1 and 2, and at 3 and 4.
    translation = orientation == 2 || orientation == 3 ? -offset : offset;
}

void RotateView::setOrientation(int orientation, bool animated, bool applyTransform)
{
    beginChange(orientation, animated, applyTransform);
    const double statusBar = isUpright(orientation) && Device::systemVersionNumber() >= 7 ? 20 : 0;
    // Upright bounds of 320 by 460 under a bar of 20 are centred at (160, 250).
    center = QRectF({0, statusBar}, bounds.value()).center();
}

#include "moc_RotateView.cpp"
