#include "NetworkModel/AskAgain.h"
#include "platform/NotificationCenter.h"
#include "platform/Surroundings.h"

static const QString answered = QStringLiteral("ServiceAnswered");

AskAgain::AskAgain()
{
    for (const QString &name : {QStringLiteral("NetworkStatusChanged"), didBecomeActiveNotification})
        NotificationCenter::observe(this, name, [this](const Notification &) {
            if (Surroundings::phone().network() == Surroundings::NoNetwork)
                return;
            m_pause = shortestPause;
            m_wasAnswered = false;
            ask();
        });
    NotificationCenter::observe(this, answered, [this](const Notification &notice) {
        if (m_ask && notice.object.toInt() > m_failedAfter && !std::exchange(m_wasAnswered, true))
            ask();
    });
}

void AskAgain::leaveWord(Call ask)
{
    m_ask = std::move(ask);
    m_failedAfter = s_lastCall;
    if (m_pause <= longestPause)
        DelayedCalls::after(std::exchange(m_pause, 2 * m_pause), this, "ask", [this] { this->ask(); });
}

void AskAgain::cancel()
{
    DelayedCalls::cancel(this);
    m_ask = nullptr;
    m_pause = shortestPause;
    m_wasAnswered = false;
}

void AskAgain::ask()
{
    if (!m_ask || Surroundings::phone().state() == Surroundings::Background)
        return;
    DelayedCalls::cancel(this);
    std::exchange(m_ask, nullptr)();
}

void AskAgain::callAnswered(int call) { NotificationCenter::post(answered, call); }
