#pragma once
#include "MainView/Steps.h"
#include "ServiceApi/ModuleConfig.h"

// What the service's configuration reaches, item by item under the service's names. Each looks whether it is there.
Steps<const ModuleConfigData &> &configurationItems();
inline void applyConfiguration(const ModuleConfigData &config) { configurationItems().run(config); }
