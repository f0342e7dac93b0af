#pragma once
#include <QUrl>

// Whose pages are whose: WebConfig.plist.
namespace WebConfig {
QString originOf(const QUrl &address);                  // as pages read theirs; empty unless it is of the web
bool isServiceHost(const QUrl &address);                // by scheme, host and port; only these learn who is signed in
bool isOtherApp(const QUrl &address);                   // of a program that the service's pages may start
bool isStoreHost(const QUrl &address);                  // the application store's pages on the web
QUrl orderHost();                                       // has the purchase page
}
