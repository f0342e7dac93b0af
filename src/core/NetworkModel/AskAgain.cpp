/*
 * Holds one pending repetition and the events that may set it off. leaveWord registers the
 * observers and the timer, and the first to fire runs ask, which clears them all before it calls
 * out, so a further failure has to leave word anew. The pause and the woken flag outlive that.
 */
#include "NetworkModel/AskAgain.h"
#include "platform/NotificationCenter.h"
#include "platform/Surroundings.h"
#include <QPointer>

static const QString answered = QStringLiteral("ServiceAnswered");

void AskAgain::leaveWord(Call ask)
{
    drop();
    m_ask = std::move(ask);
    for (const QString &name : {QStringLiteral("NetworkStatusChanged"), didBecomeActiveNotification})
        NotificationCenter::observe(this, name, [this](const Notification &) {
            if (Surroundings::phone().network() == Surroundings::NoNetwork)
                return;
            m_pause = shortestPause;
            m_wasWoken = false;
            this->ask();
        });
    // With s_lastCall at 7, an answer to call 7 is ignored and one to call 8 asks again.
    if (!m_wasWoken)
        NotificationCenter::observe(this, answered, [this, failedAfter = s_lastCall](const Notification &notice) {
            if (notice.object.toInt() <= failedAfter)
                return;
            m_wasWoken = true;
            this->ask();
        });
    // The timer gets the old pause and the doubled one is stored. After 320 that is 640, and no
    // timer is set.
    if (m_pause <= longestPause)
        DelayedCalls::after(std::exchange(m_pause, 2 * m_pause), this, "ask", [this] { this->ask(); });
}

void AskAgain::cancel()
{
    drop();
    m_pause = shortestPause;
    m_wasWoken = false;
}

void AskAgain::drop()
{
    if (!std::exchange(m_ask, nullptr))
        return;
    DelayedCalls::cancel(this);
    NotificationCenter::remove(this);
}

void AskAgain::ask()
{
    if (Surroundings::phone().state() == Surroundings::Background)
        return;                                         // the viewer's return asks
    // Copied because drop clears m_ask. The callback may leave word again or destroy this object,
    // hence the guarded pointer.
    const Call ask = m_ask;
    drop();
    const QPointer self(this);
    m_isAsking = true;
    ask();
    if (self)
        m_isAsking = false;
}

void AskAgain::callAnswered(int call) { NotificationCenter::post(answered, call); }
