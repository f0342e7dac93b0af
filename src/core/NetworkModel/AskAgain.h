#pragma once
#include "platform/RunLoop.h"

// Who got no answer leaves word here, as a field of whoever asks. It is called once: when the network or the viewer comes
// back, when the service has answered a call that began later (once for each trouble), and else after 10 s, then 20, 40
// and so on to 320. Then it rests until the network or the viewer comes back. In the background nothing is asked.
//
//     AskAgain m_again;
//
//     m_cards.ask(TrumpChannelList::buildOperation(),
//                 [this](const auto &reply) { m_again.cancel(); show(reply->dataRecords()); },
//                 [this](const NoAnswer &why) {
//                     why.isRefused() ? m_again.cancel() : m_again.leaveWord([this] { load(); });
//                     sayWhyEmpty(why.message);
//                 });
class AskAgain : public QObject
{
public:
    AskAgain();
    void leaveWord(Call ask);
    void cancel();                                      // the trouble is over
    bool isWaiting() const { return bool(m_ask); }

    // The service's calls, in the order in which they began.
    static int callBegins() { return ++s_lastCall; }
    static void callAnswered(int call);
private:
    void ask();
    static constexpr double shortestPause = 10, longestPause = 320;
    static inline int s_lastCall = 0;
    Call m_ask;
    double m_pause = shortestPause;
    int m_failedAfter = 0;                              // the last call that had begun when word was left
    bool m_wasAnswered = false;
};
