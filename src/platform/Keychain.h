#pragma once
#include <QByteArray>
#include <QString>
#include <optional>

// Secrets by name, encrypted at rest: the desktop's secret service where there is one, else a file of our own.
// A home folder that was chosen keeps its own secrets, in the file. Any thread.
// Read once, then answered from memory; a failed write leaves the old item as it was.
namespace Keychain {
constexpr int ok = 0;
constexpr int notFound = -25300;
constexpr int notWritten = -61;
int set(const QString &service, const QByteArray &secret);
std::optional<QByteArray> get(const QString &service);
int remove(const QString &service);
void reload();                                          // forgets what is in memory
}
