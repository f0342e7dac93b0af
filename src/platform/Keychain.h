#pragma once
#include <QVariantMap>
#include <functional>
#include <optional>

// Secrets by name, in one encrypted file. Its key lies in the desktop's keyring.
// While the keyring doesn't give the key, and where there is none, secrets lie in a second file with its key beside it.
// They join the others when the keyring opens. A home folder that was chosen has only that second file.
// Any thread. Read once, then answered from memory. What can't be written counts all the same, and goes to the disk with
// the next change.
namespace Keychain {
constexpr int ok = 0;
constexpr int notFound = -25300;
constexpr int notWritten = -61;
int set(const QString &service, const QByteArray &secret);
std::optional<QByteArray> get(const QString &service);
int remove(const QString &service);
void reload();                                          // forgets what is in memory

// Main thread, once: asks the keyring, which may ask the viewer for its password. An answer that comes at once counts
// from `open` on; `openedLate` tells of one that came later.
void askForKey();
void open(std::function<void()> openedLate);
}
