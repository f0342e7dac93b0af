#pragma once
#include <QObject>

// The time that delayed calls wait by.
namespace DelayedCalls {
double now();                                           // seconds, to measure by: nobody sets them back, and sleep counts. Main thread
// For tests that simulate hours: the time passes only when `elapse` says so, however long the machine takes.
void hold();
bool isWaiting(const QObject *target);                  // whether one of its calls is still to come
}
