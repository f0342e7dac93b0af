/*
 * Describes the replies of the search pages: popular and suggested titles, results, a star with
 * related videos, and what to offer beside them. Each reply class names the record its `data` is
 * read into, and nested records follow from there, from SearchResult through SearchResultData down
 * to titles, platforms and episodes. Values stay as the service sent them and are read through
 * helpers such as integer() and text().
 */
#pragma once
#include "ServiceApi/MediaLibrary.h"
#include "ServiceApi/Template.h"

class SearchItem : public VideoObject                   // a popular or suggested title
{
    Q_GADGET
    RECORD(SearchItem, VideoObject)
    VALUE(type)
    VALUE(time)
    VALUE(playCount)
    VALUE(videoType)
    VALUE(descStr)
public:
    // `type` alone decides: 1 shows the image, another number doesn't, even if an image came.
    bool isShowImage() const { return integer(type) == 1; }
};

// Popular words and completions both arrive as a list of SearchItem, so one class reads both.
class Search : public JsonData
{
    Q_GADGET
    RECORD(Search, JsonData)
    DATA_MANY(SearchItem)
    QList<std::shared_ptr<SearchItem>> searchData() const { return dataRecords(); }
    static OperationPtr buildHotWordsOperation();
    // A null name sends no parameter at all, an empty one is sent as it is.
    static OperationPtr buildAutocompleteOperation(const QString &name);
};

class SearchResultVideosItemInfo : public RestAutoMappingObject        // an episode
{
    Q_GADGET
    RECORD(SearchResultVideosItemInfo, RestAutoMappingObject)
    VALUE(jumpType)
    VALUE(activityId)
    VALUE(videoId)
    VALUE(cid)
    VALUE(webUrl)
    VALUE(name)
    VALUE(image)
    VALUE(icon)
};

// A named group of episodes; a title can have several such groups.
class SearchResultVideosItem : public RestAutoMappingObject
{
    Q_GADGET
    RECORD(SearchResultVideosItem, RestAutoMappingObject)
    VALUE(name)
    VALUE(isMore)
    MANY(SearchResultVideosItemInfo, list)
};

class SearchResultSourceItem : public RestAutoMappingObject    // a platform that has a title
{
    Q_GADGET
    RECORD(SearchResultSourceItem, RestAutoMappingObject)
    VALUE(jumpType)
    VALUE(vv)
    VALUE(webUrl)
    VALUE(name)
    VALUE(icon)
};

// A title among the results. `sources` holds records of this same class, so a platform's entry has
// the same fields as the title it stands under, its own episode groups included.
class SearchResultItem : public RestAutoMappingObject
{
    Q_GADGET
    RECORD(SearchResultItem, RestAutoMappingObject)
    VALUE(jumpType)
    VALUE(videoId)
    VALUE(activityId)
    VALUE(subjectId)
    VALUE(libId)
    VALUE(webUrl)
    VALUE(cid)
    VALUE(name)
    VALUE(image)
    VALUE(updateDesc)
    VALUE(desc)
    VALUE(videoType)
    VALUE(layoutId)                                     // the kind of its cell
    VALUE(vipIcon)
    VALUE(playCount)
    VALUE(publishTime)
    VALUE(playTime)
    MANY(SearchResultItem, sources)                     // the platforms that have it
    MANY(SearchResultVideosItem, videos)
    VALUE(qwid)
};

class SearchResultFamousRelativeStar : public RestAutoMappingObject
{
    Q_GADGET
    RECORD(SearchResultFamousRelativeStar, RestAutoMappingObject)
    VALUE(starId)
    VALUE(image)
    VALUE(name)
};

// `constellation` is the one value here with a key set by hand; without map() the service's
// spelling would not reach it.
class SearchResultFamousInfo : public RestAutoMappingObject
{
    Q_GADGET
    RECORD(SearchResultFamousInfo, RestAutoMappingObject)
    VALUE(starId)
    VALUE(jumpType)
    VALUE(subjectId)
    VALUE(libId)
    VALUE(webUrl)
    VALUE(name)
    VALUE(image)
    VALUE(birthday)
    VALUE(nation)
    VALUE(sex)
    VALUE(college)
    VALUE(occupation)
    VALUE(constellation)
    MANY(SearchResultFamousRelativeStar, relative_stars)
public:
    // The service misspells it.
    static void map(RestObjectMapping &table) { table.mapOneKey(QStringLiteral("constellathion"), QStringLiteral("constellation")); }
};

// One tab on a star's page. Its videos are the same records as the plain hits in SearchResultData,
// so what handles one kind can handle the other.
class SearchResultFamousTabList : public RestAutoMappingObject
{
    Q_GADGET
    RECORD(SearchResultFamousTabList, RestAutoMappingObject)
    VALUE(title)
    MANY(SearchResultItem, videos)
};

class SearchResultFamous : public RestAutoMappingObject // a star with her or his videos
{
    Q_GADGET
    RECORD(SearchResultFamous, RestAutoMappingObject)
    ONE(SearchResultFamousInfo, info)
    MANY(SearchResultFamousTabList, tablist)
public:
    // One tab is enough, even without videos, since only the tabs are counted. `info` is looked at
    // only when there is no tab, and then the star needs a name.
    bool isHasFamousInfo() const { return tablist.count() > 0 || !text(info->name).isEmpty(); }
    // Adds up the videos of all tabs: tabs with 3 and 5 videos give 8.
    qint64 famousRelatedVideosCount() const;
};

// One answer carries both the star, if the search meets one, and the ordinary hits;
// isHasFamousInfo() tells whether there is a star to show.
class SearchResultData : public RestAutoMappingObject
{
    Q_GADGET
    RECORD(SearchResultData, RestAutoMappingObject)
    VALUE(total)
    VALUE(qcorr)                                        // what was searched for instead
    ONE(SearchResultFamous, famous)
    MANY(SearchResultItem, hitDocs)
};

// famous() gives null as long as there is no data record, so callers have to test it.
class SearchResult : public ZoderiJsonPageableData
{
    Q_GADGET
    RECORD(SearchResult, ZoderiJsonPageableData)
    DATA_ONE(SearchResultData)
    std::shared_ptr<SearchResultFamous> famous() const { return dataRecord() ? dataRecord()->famous.get() : nullptr; }
    // `isCorr` "0" searches for the text as it stands.
    static OperationPtr buildOperation(const QString &name, const QString &isCorr);
};

class SearchGussLikeDataItem : public RestAutoMappingObject
{
    Q_GADGET
    RECORD(SearchGussLikeDataItem, RestAutoMappingObject)
    VALUE(videoId)
    VALUE(name)
    VALUE(image)
    VALUE(videoIndex)
    VALUE(icon)
    VALUE(pid)
};

// `ver` and `reqid` belong to the reply as a whole, not to a single title.
class SearchGussLike : public JsonData                  // what to watch when nothing was found
{
    Q_GADGET
    RECORD(SearchGussLike, JsonData)
    VALUE(ver)
    VALUE(reqid)
    DATA_MANY(SearchGussLikeDataItem, QStringLiteral("ver"), QStringLiteral("reqid"))
    static OperationPtr buildGussLikeOperation(const QString &guid);
};

// The list is read as TemplateItem, the record that pages use, not as search results.
class SearchRankJsonData : public JsonData              // the ranks of popular searches, laid out like a page
{
    Q_GADGET
    RECORD(SearchRankJsonData, JsonData)
    VALUE(ver)
    VALUE(reqid)
    DATA_MANY(TemplateItem, QStringLiteral("ver"), QStringLiteral("reqid"))
    static OperationPtr buildOperation();
};
