#pragma once
#include <QStringList>

// The last six texts that were searched for on this device, the newest first.
namespace HistoryData {
QStringList localSearchHistory();                       // a damaged one is deleted
void saveLocalSearchHistory(const QString &text);
void clear();
}
