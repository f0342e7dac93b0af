#include "MoviePlayerView/LivingPlayer/VideoView/TimerLabelView.h"
#include "platform/Clock.h"
#include "platform/RunLoop.h"

TimerLabelView::TimerLabelView(qint64 timeCount, const QString &prefix, const QStringList &formats, QObject *parent)
    : QObject(parent), m_end(Clock::now() + double(timeCount)), m_prefixString(prefix)
{
    if (formats.size() == 1) {
        m_hourFormate = m_minuteFormate = formats[0];
    } else if (formats.size() == 4) {
        m_hourFormate = formats[1];
        m_minuteFormate = formats[2];
        m_secondFormate = formats[3];
    }
    show();
}

TimerLabelView::TimerLabelView(const QDateTime &time, const QString &prefix, const QStringList &formats, QObject *parent)
    : TimerLabelView(Clock::dateTime().secsTo(time), prefix, formats, parent)
{
}

TimerLabelView *TimerLabelView::untilLiveBegins(qint64 seconds, QObject *parent)
{
    return new TimerLabelView(seconds, "直播倒计时:", {"'", "'", "\"", ""}, parent);
}

void TimerLabelView::show()
{
    const qint64 left = qRound64(m_end - Clock::now());
    if (left < 1) {
        timeLabel = QString();
        return;
    }
    timeLabel = m_prefixString + QString::number(left / 3600) + m_hourFormate + QString::number(left % 3600 / 60)
        + m_minuteFormate + QString::number(left % 60) + m_secondFormate;
    DelayedCalls::after(1, this, [this] { show(); });
}

#include "moc_TimerLabelView.cpp"
