#pragma once
#include <QString>

// Counts for the advertisers who saw and who tapped an ad. Whoever shows one hands over the ad's addresses.
namespace AdMeasurement {
void view(const QString &url);
void click(const QString &url);
}
