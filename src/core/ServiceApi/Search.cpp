/*
 * Builds the requests for popular words, completions, results, suggestions and ranks, and counts a
 * star's videos. Popular words and completions use the reply cache; the others go through
 * freshCall().
 */
#include "ServiceApi/Search.h"

// No text, no parameter; an empty one is sent.
static QVariantMap given(const char *name, const QString &text)
{
    return text.isNull() ? QVariantMap() : QVariantMap{{QString::fromLatin1(name), text}};
}

OperationPtr Search::buildHotWordsOperation()
{
    return serviceCall<Search>(QStringLiteral("search.hotWords"), {}, ReplyCache::On);
}

OperationPtr Search::buildAutocompleteOperation(const QString &name)
{
    return serviceCall<Search>(QStringLiteral("search.autocomplete"), given("name", name), ReplyCache::On);
}

OperationPtr SearchResult::buildOperation(const QString &name, const QString &isCorr)
{
    QVariantMap params = given("name", name);
    // "corr" goes only along with a name. A null or empty `isCorr` becomes "1", so the text is
    // searched as it stands only if the caller passes "0".
    if (!params.isEmpty())
        params.insert(QStringLiteral("corr"), isCorr.isEmpty() ? QStringLiteral("1") : isCorr);
    return freshCall<SearchResult>("search.getResult", params);
}

OperationPtr SearchGussLike::buildGussLikeOperation(const QString &guid)
{
    return freshCall<SearchGussLike>("search.guss", given("guid", guid));
}

OperationPtr SearchRankJsonData::buildOperation()
{
    return freshCall<SearchRankJsonData>("search.top");
}

qint64 SearchResultFamous::famousRelatedVideosCount() const
{
    qint64 count = 0;
    // A video listed under two tabs counts twice.
    for (const auto &tab : tablist.all())
        count += tab->videos.count();
    return count;
}
