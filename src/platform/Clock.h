#pragma once
#include <QDateTime>
#include <functional>

// The one clock. Whatever is stored, sent or compared takes its time here, so that a test can move it.
namespace Clock {
double now();                                           // seconds since 1970, with fractions
QDateTime dateTime();                                   // the same moment in local time
void set(std::function<double()> source);               // {} goes back to the system's clock
}
