#pragma once
#include <QObject>

// For tests that simulate hours: delayed calls come only when `elapse` says so, however long the machine takes.
namespace DelayedCalls {
void hold();
bool isWaiting(const QObject *target);                  // whether one of its calls is still to come
}
