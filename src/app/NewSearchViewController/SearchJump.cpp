/*
 * Turns what was tapped on the search page into a card and sends it on through the jump table
 * inherited from `TemplateJump`. Each public method adjusts sources or targets first and jumps
 * last. The adjustments stay in the object, so a second jump through the same one would start from
 * the table the first one left.
 */
#include "NewSearchViewController/SearchJump.h"
#include "platform/UserDefaults.h"

static TemplateJump::Card cardLike(const DynamicCodingJsonData &found)
{
    const auto card = std::make_shared<TemplateData>();
    card->decode(found.toDictionary());
    // The picture is found under `image` here, so it replaces whatever decoding left in `picUrl`.
    card->picUrl = found.value(QStringLiteral("image"));
    return card;
}

SearchJump::SearchJump(BaseViewController *page, const QString &typed) : TemplateJump(page)
{
    appliesAnthologyPolicy = false;
    unknownType = &TemplateJump::jumpToUpdatePage;
    // `typed` is captured by value, so the report has the words from when this object was made,
    // even if the field has changed since.
    willOpenVideo = [typed] {
        UserDefaults::set(QStringLiteral("SearchVv"),
                          QVariantMap{{"bid", "2.1.1"}, {"act", "aplay"}, {"ext1", "search"}, {"ext2", typed.isEmpty() ? "" : typed}});
        UserDefaults::synchronize();
    };
}

void SearchJump::jumpWithData(const Card &tile)
{
    setSources(4, QStringLiteral("2"));
    targets["concertliveplayer"] = [](TemplateJump &jump, const Card &live) {
        // With an activity id of 0 this handler doesn't jump.
        if (integer(live->activityId) != 0)
            jump.jumpToConcertLive(live);
    };
    jumpHandle(tile);
}

void SearchJump::searchResultClickWithData(const DynamicCodingJsonData &hitOrEntry)
{
    const Card card = cardLike(hitOrEntry);
    setSources(4, QStringLiteral("1"));
    missingType.clear();
    for (const char *type : {"liveplayer", "videolibrary", "otherapp"})
        targets.remove(type);
    targets["concertliveplayer"] = isPresent(card->activityId) ? Operation(&TemplateJump::jumpToConcertLive) : nullptr;
    if (!isPresent(card->videoId))
        targets["videoplayer"] = nullptr;
    // Only a real hit keeps its subject page target; for another kind of entry it is emptied.
    if (!dynamic_cast<const SearchResultItem *>(&hitOrEntry))
        targets["subjectpage"] = nullptr;
    jumpHandle(card);
}

void SearchJump::jumpWithStarInfo(const SearchResultFamous &famous)
{
    if (!famous.info)
        return;
    const Card card = cardLike(*famous.info.get());
    card->canShare = 1;
    targets = {{"webview", &TemplateJump::jumpToWebView}, {"subjectpage", &TemplateJump::jumpToSpecialTopic}};
    unknownType = nullptr;
    jumpHandle(card);
}

void SearchJump::jumpWithSuggestion(const SearchItem &suggestion)
{
    setSources(4, QStringLiteral("4"));
    jumpToVideoPlayer(cardLike(suggestion));
}
