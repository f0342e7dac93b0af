#pragma once
#include <QByteArray>
#include <QMap>
#include <QString>
#include <optional>

// The desktop's keyring, with this application's secrets by their names. A call may take its time.
namespace Keyring {
using Secrets = QMap<QString, QByteArray>;
bool isOffered();                                       // false: there is no session that could have one
std::optional<Secrets> read();                          // none while it is locked, away or doesn't answer
// Has the viewer asked for its password if secrets of ours are locked in there. Returns when he has answered, but never if
// the keyring ends meanwhile.
void unlock();
bool write(const QString &name, const QByteArray &secret);
bool remove(const QString &name);
}
