#include "Calls.h"
#include "Catalogue.h"
#include "Reply.h"

Response moduleConfiguration(const Request &) { return success(catalogue("configuration")); }

Response accepted(const Request &) { return success(); }
