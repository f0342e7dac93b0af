#pragma once

// Memory in MiB: what the program's heap uses, and what the phone has.
class MemorySizeUtil
{
public:
    static void snapshotStat();
    static double usedMemory();
    static double totalMemory();
};
