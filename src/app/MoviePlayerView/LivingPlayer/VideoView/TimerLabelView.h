#pragma once
#include "UIHelpper/Views/Shows.h"
#include <QDateTime>
#include <QtQml/qqmlregistration.h>

// Counts seconds down, and is gone at the end.
class TimerLabelView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(TimerLabelView, QString, timeLabel)           // empty once it has run out
public:
    // What follows days, hours, minutes and seconds: four marks, or one for the first three. Days are shown as hours.
    explicit TimerLabelView(qint64 timeCount = 0, const QString &prefix = {}, const QStringList &formats = {},
                            QObject *parent = nullptr);
    TimerLabelView(const QDateTime &time, const QString &prefix, const QStringList &formats, QObject *parent = nullptr);
    static TimerLabelView *untilLiveBegins(qint64 seconds, QObject *parent);
private:
    void show();
    const double m_end;
    const QString m_prefixString;
    QString m_hourFormate = "'", m_minuteFormate = "'", m_secondFormate;
};
