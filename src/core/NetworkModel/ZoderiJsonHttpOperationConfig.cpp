#include "NetworkModel/ZoderiJsonHttpOperationConfig.h"
#include "NetworkModel/NetworkConfig.h"

ZoderiJsonHttpOperationConfig &ZoderiJsonHttpOperationConfig::singleton()
{
    static ZoderiJsonHttpOperationConfig shared;
    return shared;
}

ZoderiJsonHttpOperationConfig::ZoderiJsonHttpOperationConfig()
{
    const auto config = NetworkConfig::sharedConfig();
    isProductEnvironment = !flag(config->developmentEnvironment);
    configBaseUrl(text(config->baseUrl), text(config->developmentBaseUrl));
}

void ZoderiJsonHttpOperationConfig::configBaseUrl(const QString &baseUrl, const QString &testBaseUrl)
{
    base_url = QUrl(isProductEnvironment ? baseUrl : testBaseUrl);
}
