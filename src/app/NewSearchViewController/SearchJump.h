#pragma once
#include "BrowsingPages/TemplateJump.h"
#include "ServiceApi/Search.h"

// Where a tap on the search page leads. `typed` is what stands in its field; a film's first report tells of it.
class SearchJump : private TemplateJump
{
public:
    SearchJump(BaseViewController *page, const QString &typed);
    void jumpWithData(const Card &tile);
    void searchResultClickWithData(const DynamicCodingJsonData &hitOrEntry);
    void jumpWithStarInfo(const SearchResultFamous &famous);
    void jumpWithSuggestion(const SearchItem &suggestion);
};
