#pragma once
#include "platform/Http.h"

// For a process that is failing: posts on the calling thread and a connection of its own, for `request.limit` at most.
// It needs neither the transfer thread nor the observers, for the thread that failed may be theirs.
void sendLastPost(const HttpRequest &request);
