#pragma once
#include "MainView/Steps.h"
#include "ServiceApi/ModuleConfig.h"

// What the service's configuration reaches when it arrives, item by item under the service's names. An item that is
// missing changes nothing.
Steps<const ModuleConfigData &> &configurationItems();
