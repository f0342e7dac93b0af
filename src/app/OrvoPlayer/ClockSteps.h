#pragma once
#include <QObject>

// Notices when the system's clock is set back. The media backend waits for its next picture by that clock, so the picture would
// stand for as long as the clock went back: whoever plays pauses and plays at once, and it looks at the clock anew.
class ClockSteps : public QObject
{
    Q_OBJECT
public:
    static ClockSteps &shared();
signals:
    void setBack();
private:
    ClockSteps() { look(); }
    void look();                                        // each second
    double m_ahead = 0;                                 // of the steady clock, in seconds
};
