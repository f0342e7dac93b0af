#include "Calls.h"
#include "Catalogue.h"
#include "Reply.h"

Response moduleConfiguration(const Request &) { return success(catalogue("configuration")); }

Response loadingImages(const Request &) { return success(catalogue("loadingimages")); }

Response accepted(const Request &) { return success(); }
