#include "LoginView/Form/CodeCountdown.h"
#include "platform/RunLoop.h"

void CodeCountdown::start()
{
    DelayedCalls::cancel(this);
    countDown = 60;
    isCountDown = true;
    waitASecond();
}

void CodeCountdown::waitASecond()
{
    DelayedCalls::after(1, this, "tick", [this] {
        if (countDown > 0) {
            countDown = countDown - 1;
            return waitASecond();
        }
        isCountDown = false;
        emit ended();
    });
}
