#pragma once
#include "platform/RunLoop.h"

// Who got no answer leaves word here, as a field of whoever asks; an `Ask` has one of its own. It is called once: when the
// network or the viewer comes back, when the service has answered a call that began later (once for each trouble), and else
// after 10 s, then 20, 40 and so on to 320. Then it rests until one of the others happens. In the background nothing is asked.
class AskAgain : public QObject
{
public:
    void leaveWord(Call ask);
    void cancel();                                      // answered, refused or left: the trouble is over
    void drop();                                        // it is asked for already; the pace stays, as no answer has come yet
    bool isSameTrouble() const { return m_isAsking; }   // while it asks: no report, record or message again

    // The service's calls, in the order in which they began.
    static int callBegins() { return ++s_lastCall; }
    static void callAnswered(int call);
private:
    void ask();
    static constexpr double shortestPause = 10, longestPause = 320;
    static inline int s_lastCall = 0;
    Call m_ask;
    double m_pause = shortestPause;
    bool m_wasWoken = false;                            // by an answer to another call
    bool m_isAsking = false;
};
