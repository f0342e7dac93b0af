#pragma once
#include "Http.h"

// The call behind a path, or 404.
Response route(const Request &request);
