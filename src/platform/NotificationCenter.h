#pragma once
#include <QObject>
#include <QVariant>
#include <functional>

struct Notification
{
    QString name;
    QVariant object;                                    // the poster (a QObject *) or a value
    QVariantMap userInfo;
};

// Named notifications within the process. Handlers run on the posting thread, in the order of registration,
// before `post` returns; an observer's handlers go with it. One that is removed on the way isn't called any more,
// one that is added isn't yet. Posts from another thread may still be in a handler when `remove` returns.
namespace NotificationCenter {
using Handler = std::function<void(const Notification &)>;
void observe(QObject *observer, const QString &name, Handler handler, const QVariant &fromObject = {});
void remove(QObject *observer, const QString &name = {});
void post(const QString &name, const QVariant &object = {}, const QVariantMap &userInfo = {});
}

// The phone's own: "memory warning", "entered the background", ... posted by Surroundings.
inline const QString memoryWarningNotification = QStringLiteral("UIApplicationDidReceiveMemoryWarningNotification");
inline const QString didEnterBackgroundNotification = QStringLiteral("UIApplicationDidEnterBackgroundNotification");
inline const QString willEnterForegroundNotification = QStringLiteral("UIApplicationWillEnterForegroundNotification");
inline const QString didBecomeActiveNotification = QStringLiteral("UIApplicationDidBecomeActiveNotification");
inline const QString willResignActiveNotification = QStringLiteral("UIApplicationWillResignActiveNotification");
inline const QString willTerminateNotification = QStringLiteral("UIApplicationWillTerminateNotification");
inline const QString orientationNotification = QStringLiteral("UIDeviceOrientationDidChangeNotification");
inline const QString volumeNotification = QStringLiteral("AVSystemController_SystemVolumeDidChangeNotification");
inline const QString volumeKey = QStringLiteral("AVSystemController_AudioVolumeNotificationParameter");    // 0 to 1
inline const QString keyboardNotification = QStringLiteral("UIKeyboardWillChangeFrameNotification");
inline const QString keyboardWillShowNotification = QStringLiteral("UIKeyboardWillShowNotification");
inline const QString keyboardWillHideNotification = QStringLiteral("UIKeyboardWillHideNotification");
inline const QString keyboardFrameKey = QStringLiteral("UIKeyboardFrameEndUserInfoKey");           // QRectF on the screen
inline const QString keyboardDurationKey = QStringLiteral("UIKeyboardAnimationDurationUserInfoKey");
