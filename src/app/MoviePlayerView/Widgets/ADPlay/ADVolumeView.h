#pragma once
#include "UIHelpper/Views/Shows.h"
#include <QtQml/qqmlregistration.h>

// Mutes an ad by turning the phone's volume down, and brings back what it was.
class ADVolumeView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(ADVolumeView, bool, isSoundOff)
public:
    explicit ADVolumeView(QObject *parent = nullptr);
    ~ADVolumeView() override;
    Q_INVOKABLE void clickButton();                     // "ADVolumeChangeNotification" tells: 0 muted, 1 heard again
    void resumeSound(bool notify);
    void freshStatus();
private:
    void OffSound();
    void volumeChanged(double volume);
    double m_volumeValue;                               // to come back to
};
