#pragma once
#include "UIHelpper/Views/Shows.h"
#include <QtQml/qqmlregistration.h>
#include <functional>

// A badge over an ad: the seconds it has left, and a button to skip it.
class SurplusTimeView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(SurplusTimeView, QString, timeLabel)
public:
    using QObject::QObject;
    std::function<void()> skipButton;                   // its owner's

    void setTime(int seconds) { timeLabel = seconds < 0 ? QString() : QStringLiteral("%1").arg(seconds, 2, 10, QLatin1Char('0')); }
    Q_INVOKABLE void clickSkipButton() { if (skipButton) skipButton(); }
};
