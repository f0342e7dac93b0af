#pragma once
#include <QByteArray>
#include <QMap>
#include <QString>
#include <optional>

// The desktop's keyring, with this application's secrets by their names. A call may take as long as the viewer takes.
namespace Keyring {
using Secrets = QMap<QString, QByteArray>;
bool isOffered();                                       // false: there is no session that could have one
// None while it is locked, away or doesn't answer. May ask the viewer for its password where it holds secrets of ours.
std::optional<Secrets> read(bool mayPrompt);
bool write(const QString &name, const QByteArray &secret);
bool remove(const QString &name);
}
