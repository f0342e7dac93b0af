/*
 * Writes the capture lists back to their property list and matches addresses against them.
 */
#include "unused/core/HTTPCaptureConfig.h"
#include "platform/Bundle.h"

void HTTPCaptureConfig::update()
{
    const QString path = Bundle::pathForResource(recordClass().name(), QStringLiteral("plist"));
    if (!path.isEmpty())
        Bundle::writePropertyList(path, dictionaryFromRecord(*this));
}

bool HTTPCaptureConfig::captures(const QUrl &url) const
{
    // Whole strings are compared: a listed host doesn't cover its subdomains, and a query doesn't
    // matter.
    return allowHost.toList().contains(url.host()) && allowPath.toList().contains(url.path());
}
