#pragma once
#include <QString>

// Where pages of the web keep their cookies and whatever else they store, between runs, too.
namespace WebStore {
QString folder();                                       // below the data folder
void clear();                                           // of the one who signs out: pages that open from now on begin anew
}
