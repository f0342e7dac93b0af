#pragma once
#include "NetworkModel/Ask.h"
#include "Vast/AppLaunchAd.h"

// Asks whether the application starts with an ad. However that ends, "ADLoadFinished" follows.
class LaunchAdRequest
{
public:
    void startLaunchAdRequest();
    std::shared_ptr<AppLaunchAd> launchAd;              // the last reply
    QString launchAdUrlString;                          // the last picture that one named
    bool isLaunchAdRequestSuccess = false;

private:
    void adArrived(const std::shared_ptr<AppLaunchAd> &reply);
    void fail(const QString &code, const QString &message);
    void postADMonitorWithResult(const QString &result);
    Ask<AppLaunchAd> m_request;
    double m_adRequestDate = 0;
    QString m_adRequestUrl;
};
