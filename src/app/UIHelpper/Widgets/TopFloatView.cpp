#include "UIHelpper/Widgets/TopFloatView.h"
#include "platform/NotificationCenter.h"
#include "platform/RunLoop.h"
#include "platform/UserDefaults.h"

static const QString tipHidden = QStringLiteral("tipHidden");       // the viewer has had the offer

std::function<bool()> TopFloatView::isHomeShown;

TopFloatView::TopFloatView(const QString &title, QObject *parent, Title currentTitle)
    : QObject(parent), currentTitle(std::move(currentTitle))
{
    this->title = title;
    isContinueWatching = title.contains("继续观看");
    if (!isContinueWatching)
        return;
    for (const QString &name : {QStringLiteral("loadFinish"), QStringLiteral("showContinueVideo"), willEnterForegroundNotification})
        NotificationCenter::observe(this, name, [this](const Notification &) { show(); });
    NotificationCenter::observe(this, didEnterBackgroundNotification, [](const Notification &) { offerAgain(); });
    show();
}

void TopFloatView::offerAgain() { UserDefaults::remove(tipHidden); }

void TopFloatView::show()
{
    if (isShown || UserDefaults::value(tipHidden).toBool() || (isHomeShown && !isHomeShown()))
        return;
    if (currentTitle)
        title = currentTitle();
    if (title.value().isEmpty())
        return;
    isShown = true;
    UserDefaults::set(tipHidden, true);                 // its page may go before it closes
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
    const double moved = contentY - lastY;
    if (qAbs(moved) <= 5)
        return;
    lastY = contentY;
    if (!isContinueWatching)
        isShown = moved > 0;
}
