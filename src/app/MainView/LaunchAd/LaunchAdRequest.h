#pragma once
#include "NetworkModel/RequestSlot.h"
#include "Vast/AppLaunchAd.h"

// Asks whether the application starts with an ad. However that ends, "ADLoadFinished" follows.
class LaunchAdRequest : private JsonHttpOperationDelegate
{
public:
    void startLaunchAdRequest();
    std::shared_ptr<AppLaunchAd> launchAd;              // the last reply
    QString launchAdUrlString;                          // the last picture that one named
    bool isLaunchAdRequestSuccess = false;

private:
    void didDownloadedJsonData(const std::shared_ptr<JsonHttpOperation> &sender, const QVariant &object,
                               const Error &error) override;
    void fail(const QString &code, const QString &message);
    void postADMonitorWithResult(const QString &result);
    RequestSlot m_request;
    double m_adRequestDate = 0;
    QString m_adRequestUrl;
};
