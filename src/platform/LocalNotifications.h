#pragma once
#include <QObject>

// What the application tells the viewer while it is in the background, and the number on its icon. Main thread.
class LocalNotifications : public QObject
{
    Q_OBJECT
public:
    struct Notice
    {
        QString alertBody, alertAction;
        bool playsDefaultSound = false;
        int badgeNumber = 0;                            // 0 leaves the icon's as it is
    };
    static LocalNotifications &shared()
    {
        static LocalNotifications one;
        return one;
    }
    void present(const Notice &notice)
    {
        if (notice.badgeNumber > 0)
            applicationIconBadgeNumber = notice.badgeNumber;
        emit presented(notice);
    }
    int applicationIconBadgeNumber = 0;

signals:
    void presented(const LocalNotifications::Notice &notice);
};
