#pragma once
#include "NetworkModel/ListedConfig.h"
#include <QUrl>

// Whose traffic may be recorded.
class HTTPCaptureConfig : public ListedConfig
{
    Q_GADGET
    RECORD(HTTPCaptureConfig, ListedConfig)
    VALUE(allCapture)
    LIST(allowHost)
    LIST(allowPath)
public:
    static const std::shared_ptr<HTTPCaptureConfig> &sharedConfig() { return sharedConfigOf<HTTPCaptureConfig>(); }
    void update();                                      // writes the values over the property list they came from
    bool captures(const QUrl &url) const;               // both its host and its path must be listed
};
