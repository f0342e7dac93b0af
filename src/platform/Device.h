#pragma once
#include <QSizeF>
#include <QString>

// The phone itself.
namespace Device {
QString model();                                        // "iPhone"
QString name();                                         // as its owner calls it
constexpr bool isPad() { return false; }
QString machine();                                      // "iPhone8,1"
QString systemVersion();                                // "9.3" unless set
float systemVersionNumber();                            // 9.3 for "9.3" and for "9.3.2"
QString systemVersionText();                            // the number with six decimals, "9.300000"
void setSystemVersion(const QString &version);
QString installationId();                               // stable for this installation, upper-case UUID
QString advertisingId();                                // upper-case UUID
QSizeF screenSize();                                    // points, portrait; 375 x 667 unless set
void setScreenSize(const QSizeF &points);
quint64 physicalMemory();
quint64 usedHeap();                                     // 0 when the allocator doesn't tell
quint64 freeDiskSpace(const QString &path);             // 0 when the path can't be examined
quint64 totalDiskSpace(const QString &path);
}
