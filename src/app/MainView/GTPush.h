#pragma once
#include <QString>
#include <functional>

void registerForRemoteNotifications();                  // of all three types

// Tells the service whether this device takes messages, and why it says so now: "appstart", "login", "logout",
// "switchon" or "switchoff".
void postIndividualityPushWithAction(const QString &action);

// The viewer's own switch. `block` gets whether it worked and how the switch stands.
void setPushSwitch(bool on, std::function<void(bool success, bool on)> block);
bool isPushSwitchedOff();
bool isUserPushSwitchAllowed();                         // switched on; at first it is neither
