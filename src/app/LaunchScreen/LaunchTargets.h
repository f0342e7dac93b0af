#pragma once
#include <QVariantList>

// Opens the details of a launch ad. With fewer values than its type needs, nothing happens.
void openLaunchTarget(const QString &jumpType, const QVariantList &jumpValue);
