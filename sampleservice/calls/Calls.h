#pragma once
#include "Http.h"

Response moduleConfiguration(const Request &request);
Response userInformation(const Request &request);
Response mediaLibrary(const Request &request);
Response signInByMobile(const Request &request);
