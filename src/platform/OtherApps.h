#pragma once
#include <QUrl>
#include <functional>

// The other programs of this machine. Addresses may come from outside: what names no scheme, or a file, opens nothing.
namespace OtherApps {
bool canOpen(const QUrl &url);                          // some program has registered for its scheme
bool open(const QUrl &url);
inline std::function<void()> openSettings;              // the phone's own; whoever shows the phone fills it
}
