#pragma once
#include <memory>

// For as long as the result is held, the desktop neither blanks the screen nor locks it nor sleeps for want of keys and clicks.
std::shared_ptr<void> holdOffScreenSaver();
