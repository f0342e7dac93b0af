#pragma once
#include <QString>

// Whether the phone's own settings let this application show notifications. Main thread.
namespace PushPermission {
inline bool isAllowed = true;
inline const QString changedNotification = QStringLiteral("PushPermissionChanged");

// What the application has asked to be shown. It gets no device token for that: only a push provider issues one.
enum Type { Badge = 1, Sound = 2, Alert = 4 };
inline int registeredTypes = 0;
inline bool isRegisteredForRemoteNotifications() { return isAllowed && registeredTypes != 0; }
}
