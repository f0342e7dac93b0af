#pragma once
#include "BaseKit/HumanInterval.h"
#include "UIHelpper/Views/Shows.h"
#include <QtQml/qqmlregistration.h>

// The large time in the middle of the picture while the viewer looks for a place, or the volume.
class FastView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(FastView, QString, currenttimelable)
    SHOWS(FastView, QString, totaltimelable)
    SHOWS(FastView, bool, isShown)
public:
    using QObject::QObject;
    void setTime(double current, double total)          // seconds
    {
        currenttimelable = timeformatFromSeconds(qint64(current));
        totaltimelable = QStringLiteral("／") + timeformatFromSeconds(qint64(total));
        isShown = true;
    }
    void setVolume(const QString &volume)
    {
        currenttimelable = QStringLiteral("音量 ") + volume;
        totaltimelable = QString();
        isShown = true;
    }
};
