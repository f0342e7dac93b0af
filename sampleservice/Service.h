#pragma once
#include "Faults.h"
#include "RequestLog.h"

// Every request comes through here: into the log, past the faults that are switched on, to its call.
class Service
{
public:
    Response answer(Request &request);

private:
    RequestLog m_log;
    Faults m_faults;
};
