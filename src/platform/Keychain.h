#pragma once
#include <QByteArray>
#include <QString>
#include <optional>

// Secrets by name, encrypted at rest: the desktop's secret service where there is one, else a file of our own.
// A home folder that was chosen keeps its own secrets, in the file. Any thread.
// Read once, then answered from memory. A failed write leaves the old item as it was, unless the change must hold anyway:
// then it counts from now on, and goes to the disk with the next write that succeeds.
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
}
