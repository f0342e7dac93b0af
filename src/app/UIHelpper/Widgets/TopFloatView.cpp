#include "UIHelpper/Widgets/TopFloatView.h"
#include "platform/NotificationCenter.h"
#include "platform/RunLoop.h"
#include "platform/UserDefaults.h"

static const QString tipHidden = QStringLiteral("tipHidden");       // the viewer has had the offer

std::function<bool()> TopFloatView::isHomeTabCurrent;

TopFloatView::TopFloatView(const QString &title, QObject *parent) : QObject(parent)
{
    this->title = title;
    isContinueWatching = title.contains("继续观看");
    if (!isContinueWatching)
        return;
    for (const char *name : {"loadFinish", "showContinueVideo"})
        NotificationCenter::observe(this, name, [this](const Notification &) { show(); });
    NotificationCenter::observe(this, willEnterForegroundNotification, [this](const Notification &) {
        if (!isHomeTabCurrent || isHomeTabCurrent())
            show();
    });
    NotificationCenter::observe(this, didEnterBackgroundNotification, [](const Notification &) { UserDefaults::remove(tipHidden); });
    show();
}

void TopFloatView::show()
{
    if (isShown || UserDefaults::value(tipHidden).toBool())
        return;
    isShown = true;
    DelayedCalls::after(5, this, "close", [this] { hide(); });
}

void TopFloatView::hide()
{
    DelayedCalls::cancel(this, "close");
    isShown = false;
    UserDefaults::set(tipHidden, true);
}

void TopFloatView::rightButtonClicked()
{
    isContinueWatching ? hide() : click();
}

void TopFloatView::didScroll(double contentY)
{
    contentY = qMax(0.0, contentY);                     // a pull at the top is no scrolling
    const double moved = contentY - lastY;
    if (qAbs(moved) <= 5)
        return;
    lastY = contentY;
    if (!isContinueWatching)
        isShown = moved > 0;
}
