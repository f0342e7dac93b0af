#include "UIHelpper/Widgets/CustomPullToRefreshView.h"
#include "BaseKit/HumanInterval.h"
#include "platform/Clock.h"
#include "platform/RunLoop.h"

static constexpr double releaseDistance = 45;

CustomPullToRefreshView::CustomPullToRefreshView(Position position, CustomPullToRefreshDelegate *delegate, QObject *parent)
    : QObject(parent), position(position), delegate(delegate), isDirectLoad(position != Top)
{
    const bool top = position == Top;
    setupTip(top ? "下拉刷新" : "", Pulling);
    setupTip(top ? "正在刷新" : "正在加载", Loading);
    setupTip(top ? "释放刷新" : "", Release);
    setupTip("加载失败", Finished);
}

void CustomPullToRefreshView::setState(State to)
{
    if (to == state)
        return;
    if (state == Hidden && lastUpdateTime.isValid() && !lastUpdateTip.isEmpty())
        lastUpdate = lastUpdateTip + ' ' + humanIntervalSinceNow(lastUpdateTime);
    if (to != Hidden)
        tip = tips[to];                                 // what hides keeps its text while it goes
    state = to;
}

void CustomPullToRefreshView::didPull(double distance)
{
    if (state == Loading || state == Finished || (isPullable && !isPullable()))
        return;
    if (isDirectLoad ? distance < 0 : distance <= 0) {  // a wheel pulls no further than to the edge
        hasLoadedHere = false;
        setState(Hidden);
    } else if (!isDirectLoad) {
        setState(distance < releaseDistance ? Pulling : Release);
    } else if (!std::exchange(hasLoadedHere, true)) {
        startLoading();
    }
}

void CustomPullToRefreshView::didPullReleased()
{
    if (state == Release)
        startLoading();
}

void CustomPullToRefreshView::startLoading()
{
    setState(Loading);
    if (delegate)
        delegate->didStartLoading(this);
}

void CustomPullToRefreshView::didLoadComplete(const QVariant &error)
{
    DelayedCalls::cancel(this, "hide");
    if (error.isValid() && !error.isNull()) {
        setState(Finished);
        DelayedCalls::after(1, this, "hide", [this] { setState(Hidden); });
        return;
    }
    lastUpdateTime = Clock::dateTime();
    setState(Hidden);
}
