#pragma once
#include "PlayerState/OrvoPlayerUtils.h"

// A player doesn't turn while a panel or page lies over it: whatever opens there holds one of these for as long.
class RotateLock
{
public:
    RotateLock()
    {
        ++held;
        OrvoPlayerUtils::shareInstance().isRotateLock = true;
    }
    ~RotateLock()
    {
        if (--held == 0)
            OrvoPlayerUtils::shareInstance().isRotateLock = false;
    }
    Q_DISABLE_COPY_MOVE(RotateLock)
private:
    static inline int held = 0;
};
