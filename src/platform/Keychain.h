#pragma once
#include <QVariantMap>
#include <functional>
#include <optional>

// Secrets by name, in one encrypted file. Its key lies in the desktop's keyring.
// While the keyring doesn't give the key, and where there is none, secrets lie in a second file with its key beside it.
// They join the others when the keyring opens. A home folder that was chosen has only that second file.
// Any thread. Read once, then answered from memory. A failed write leaves the old item as it was, unless the change must
// hold anyway: then it counts from now on, and goes to the disk once there is room.
namespace Keychain {
constexpr int ok = 0;
constexpr int notFound = -25300;
constexpr int notWritten = -61;
enum Change { IfWritten, Anyway };
int set(const QString &service, const QByteArray &secret, Change change = IfWritten);
std::optional<QByteArray> get(const QString &service);
int remove(const QString &service, Change change = IfWritten);
void writeUnwritten();                                  // those changes, if there is room by now
void reload();                                          // forgets what is in memory

// Main thread, once: asks the keyring, which may ask the viewer for its password. An answer that comes at once counts
// from `open` on; `openedLate` tells of one that came later.
void askForKey();
void open(std::function<void()> openedLate);
}
