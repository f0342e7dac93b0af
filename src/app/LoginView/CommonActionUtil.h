#pragma once

class BaseViewController;

// The way to the sign-in page.
class CommonActionUtil
{
public:
    // `tag` says for the log what asks; 2 turns players to portrait first. With `isAllowRefresh` the page below loads anew
    // when someone has signed in: "turnOnUpload".
    static void userLoginWithTag(int tag, BaseViewController *controller, bool isAllowRefresh);
    static bool isAllowRefresh();
private:
    static inline bool allowRefresh = false;
};
