#pragma once
#include <QVariant>

// Small settings by key, from any thread. What was set before `synchronize` is on disk when it returns.
namespace UserDefaults {
QVariant value(const QString &key);                     // invalid when absent
void set(const QString &key, const QVariant &value);    // an invalid value removes the key
void remove(const QString &key);
bool synchronize();
void reload();                                          // forgets what is in memory and reads again
}
