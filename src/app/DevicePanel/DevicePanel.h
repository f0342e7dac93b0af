#pragma once
#include "UIHelpper/Views/Shows.h"
#include <QtQml/qqmlregistration.h>

// What can't be touched on a desktop: the phone's network, orientation, foreground, volume and messages.
class DevicePanel : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(DevicePanel, int, networkIndex)
    SHOWS(DevicePanel, int, carrierIndex)
    SHOWS(DevicePanel, bool, isAway)                    // in the background or locked
    SHOWS(DevicePanel, double, volume)
    SHOWS(DevicePanel, QList<bool>, installedApps)      // by SocialKit::Platform
    SHOWS(DevicePanel, QString, message)                // what is wrong with a text that was entered
    SHOWS(DevicePanel, QString, notice)                 // the application's last local notification
    Q_PROPERTY(QStringList networks READ networks CONSTANT)
    Q_PROPERTY(QStringList carriers READ carriers CONSTANT)
public:
    explicit DevicePanel(QObject *parent = nullptr);
    QStringList networks() const;
    QStringList carriers() const;
    Q_INVOKABLE void turn(int quarters);                // clockwise
    Q_INVOKABLE void networkChosen(int index);
    Q_INVOKABLE void carrierChosen(int index);
    Q_INVOKABLE void homeClicked();
    Q_INVOKABLE void lockClicked();
    Q_INVOKABLE void returnClicked();
    Q_INVOKABLE void memoryWarningClicked();
    Q_INVOKABLE void volumeMoved(double value);
    Q_INVOKABLE void screenKeyboardToggled(bool isOn);
    Q_INVOKABLE void paymentsForbiddenToggled(bool isOn);
    Q_INVOKABLE void notificationsToggled(bool isAllowed);
    Q_INVOKABLE void appToggled(int platform, bool isInstalled);
    Q_INVOKABLE void readInstalledApps();
    Q_INVOKABLE void linkEntered(const QString &link);
    Q_INVOKABLE void pushEntered(const QString &payload);   // a JSON object
};
