/*
 * Repeats an action every 2 s by a delayed call that starts its own successor.
 */
#include "unused/app/OfflineStoreCompleteTitleView.h"

void OfflineStoreCompleteTitleView::startUpdateTimer(const Call &action)
{
    if (std::exchange(m_isTimerRunning, true))
        return;
    DelayedCalls::after(2, this, "update", [=, this] {
        m_isTimerRunning = false;
        // Started again before the action runs, so that an action which stops the timer also
        // cancels the next round.
        startUpdateTimer(action);
        action();
    });
}

void OfflineStoreCompleteTitleView::stopUpdateTimer()
{
    m_isTimerRunning = false;
    DelayedCalls::cancel(this, "update");
}

#include "moc_OfflineStoreCompleteTitleView.cpp"
