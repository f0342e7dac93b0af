#pragma once
#include <QObject>

// Says what the download engine has to say, wherever the viewer is: its notices as toasts, and its alert.
class PhoneDownloadHandler : public QObject
{
    Q_OBJECT
public:
    static PhoneDownloadHandler &singleton();
    void setupNotificationHandler();
    void stopNotificationHandler();
};
