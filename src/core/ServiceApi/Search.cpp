#include "ServiceApi/Search.h"

// No text, no parameter; an empty one is sent.
static QVariantMap given(const char *name, const QString &text)
{
    return text.isNull() ? QVariantMap() : QVariantMap{{QString::fromLatin1(name), text}};
}

OperationPtr Search::buildHotWordsOperation(JsonHttpOperationDelegate *delegate)
{
    return serviceCall<Search>(delegate, QStringLiteral("search.hotWords"), {}, ReplyCache::On);
}

OperationPtr Search::buildAutocompleteOperation(JsonHttpOperationDelegate *delegate, const QString &name)
{
    return serviceCall<Search>(delegate, QStringLiteral("search.autocomplete"), given("name", name), ReplyCache::On);
}

OperationPtr SearchResult::buildOperation(JsonHttpOperationDelegate *delegate, const QString &name, const QString &isCorr)
{
    QVariantMap params = given("name", name);
    if (!params.isEmpty())
        params.insert(QStringLiteral("corr"), isCorr.isEmpty() ? QStringLiteral("1") : isCorr);
    return freshCall<SearchResult>(delegate, "search.getResult", params);
}

OperationPtr SearchGussLike::buildGussLikeOperation(JsonHttpOperationDelegate *delegate, const QString &guid)
{
    return freshCall<SearchGussLike>(delegate, "search.guss", given("guid", guid));
}

OperationPtr SearchRankJsonData::buildOperationWithDelegate(JsonHttpOperationDelegate *delegate)
{
    return freshCall<SearchRankJsonData>(delegate, "search.top");
}

qint64 SearchResultFamous::famousRelatedVideosCount() const
{
    qint64 count = 0;
    for (const auto &tab : tablist.all())
        count += tab->videos.count();
    return count;
}
