#pragma once
#include <QUrl>

// The other programs of this machine. Addresses may come from outside: what names no scheme, or a file, opens nothing.
namespace OtherApps {
bool canOpen(const QUrl &url);                          // some program has registered for its scheme
bool open(const QUrl &url);
}
