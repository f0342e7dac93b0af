#pragma once
#include <QString>

// Whether the phone's own settings let this application show notifications. Main thread.
namespace PushPermission {
inline bool isAllowed = true;
inline const QString changedNotification = QStringLiteral("PushPermissionChanged");
}
