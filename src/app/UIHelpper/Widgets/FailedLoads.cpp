#include "UIHelpper/Widgets/FailedLoads.h"
#include "platform/Clock.h"
#include "platform/NotificationCenter.h"
#include "platform/RunLoop.h"
#include "platform/Surroundings.h"

static const QString again = QStringLiteral("tryFailedLoadsAgain");

FailedLoads::FailedLoads(QObject *parent) : QObject(parent)
{
    for (const QString &name : {again, QStringLiteral("NetworkStatusChanged"), didBecomeActiveNotification})
        NotificationCenter::observe(this, name, [this](const Notification &) {
            m_pause = shortestPause;
            attempt = attempt + 1;
        });
}

void FailedLoads::failed()
{
    if (std::exchange(m_isWaiting, true))
        return;
    if (Clock::now() - m_lastAttempt > longestPause)    // a trouble of its own
        m_pause = shortestPause;
    DelayedCalls::after(m_pause, this, "tryAgain", [this] {
        m_isWaiting = false;
        if (Surroundings::phone().state() == Surroundings::Background)
            return;                                     // what is still missing is asked for when the viewer is back
        m_lastAttempt = Clock::now();
        m_pause = std::min(2 * m_pause, longestPause);
        attempt = attempt + 1;
    });
}

void FailedLoads::tryAgain() { NotificationCenter::post(again); }

#include "moc_FailedLoads.cpp"
