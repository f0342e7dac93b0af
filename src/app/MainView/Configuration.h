#pragma once
#include "MainView/Steps.h"
#include "ServiceApi/ModuleConfig.h"

// What the service's configuration reaches, item by item under the service's names. Each looks whether it is there.
Steps<const ModuleConfigData &> &configurationItems();
void applyConfiguration(const ModuleConfigData &config);
void afterConfiguration(const std::function<void()> &call);     // at once where the service has sent it already
