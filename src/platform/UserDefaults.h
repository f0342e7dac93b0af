#pragma once
#include <QVariant>

// Small settings by key, from any thread. What was set before `synchronize` is on disk when it returns;
// without it, soon.
namespace UserDefaults {
QVariant value(const QString &key);                     // invalid when absent
void set(const QString &key, const QVariant &value);    // an invalid value removes the key
void remove(const QString &key);
void registerDefault(const QString &key, const QVariant &value);    // what an absent key reads as in this run; not stored
bool synchronize();
void reload();                                          // forgets what is in memory and reads again
}
