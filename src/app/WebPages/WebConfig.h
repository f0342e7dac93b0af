#pragma once
#include <QUrl>

// Whose pages are whose: WebConfig.plist.
namespace WebConfig {
bool isServiceHost(const QUrl &address);                // by scheme, host and port; only these learn who is signed in
bool isStoreHost(const QUrl &address);                  // the application store's pages on the web
QUrl orderHost();                                       // has the purchase page
}
