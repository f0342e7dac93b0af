#pragma once
#include <QByteArray>
#include <optional>

// The desktop's keyring, which holds the key to this application's secrets. A call may take its time.
namespace Keyring {
bool isOffered();                                       // false: there is no session that could have one
std::optional<QByteArray> readKey();                    // none while it is locked, away or doesn't answer; empty when it has none
// Has the viewer asked for its password if the key is locked in there. Returns when he has answered, but never if the
// keyring ends meanwhile.
void unlock();
bool writeKey(const QByteArray &key);
}
