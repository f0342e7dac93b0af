#pragma once
#include <QUrl>

// Where the service is. Read on any thread that builds requests, changed on the main thread only.
class ZoderiJsonHttpOperationConfig
{
public:
    static ZoderiJsonHttpOperationConfig &singleton();

    QUrl base_url;                                      // what relative paths follow
    bool isProductEnvironment = true;                   // false: the test service and the "test." keys
    bool enabel_cache = false;

    void configBaseUrl(const QString &baseUrl, const QString &testBaseUrl);

private:
    ZoderiJsonHttpOperationConfig();
};
using PhoneJsonHttpOperationConfig = ZoderiJsonHttpOperationConfig;
