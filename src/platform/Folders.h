#pragma once
#include <QString>

// Where the application keeps its files. All lie below one home folder, which `--data` sets.
// Each folder exists when its path is given out.
namespace Folders {
void setHome(const QString &path);                      // before anything is read; empty: the desktop's place for it
bool isHomeSet();
QString home();
QString documents();
QString caches();
QString library();
QString temporary();
bool excludeFromBackup(const QString &path);            // an extended attribute; false when it can't be set
bool isExcludedFromBackup(const QString &path);
}
