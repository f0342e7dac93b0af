#pragma once
#include "platform/Error.h"
#include "platform/Url.h"
#include <functional>

// Tells someone who counts ads. `failed` hears of any status but 200, and with status 0 of why none came. Main thread.
void sendAdPing(const Url &url, double timeout, std::function<void(int status, const Error &error)> failed);
