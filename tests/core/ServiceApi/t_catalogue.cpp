/*
 * Each test builds an operation, runs it through reply or asked, and examines the record or
 * request text that results, so request building and JSON mapping are tried together. Where a rule
 * needs an exact input, mapped feeds a JSON literal straight to the mapping, with no request at
 * all. One service object lives as long as the class, so likes and a saved filter outlast the test
 * that made them; counts that a test may change are compared with a value read just before.
 * initTestCase runs first and points the bundle at that service.
 */
#include "Answers.h"
#include "BaseKit/Digest.h"
#include "NetworkModel/JsonDataCache.h"
#include "ServiceApi/ApplicationConfig.h"
#include "ServiceApi/Comments.h"
#include "ServiceApi/Search.h"
#include "ServiceApi/UserSection.h"
#include "ServiceApi/Videos.h"
#include "ServiceApi/Votes.h"
#include "TestService.h"
#include "platform/Bundle.h"
#include <QJsonDocument>

// Pages, library, search, comments and votes, from the request to the record, against the sample service.
class CatalogueTest : public QObject, Answers
{
    Q_OBJECT
    TestHome home;
    TestService service;

    // The cast is not checked at run time; it holds because the mapping used is Record's own. Text
    // that is no JSON object turns into an empty object, so a slip in a literal shows up as
    // missing fields, not as a parse error.
    template<class Record>
    static std::shared_ptr<Record> mapped(const char *json)
    {
        return std::static_pointer_cast<Record>(Record::restObjectMapping().processObject(QJsonDocument::fromJson(json).object()));
    }
    // What a request to sign for says beside its own parameters.
    static QVariantMap signedFor(const QString &subject)
    {
        // The time is part of the digested text and also travels as the timestamp, so the two must
        // stay the same value. Being fixed, it gives one subject the same token in every run.
        const QString time = "1457922153000";
        return {{"X-HTTP-TOKEN", md5StringFromString(subject + "sample-service-salt0" + time)}, {"timestamp", time}};
    }

private slots:
    void initTestCase()
    {
        Bundle::setService(service.url());
        // The same text begins the cache key that filtersTheLibrary later loads from disk.
        ApplicationConfig::configApplicationType("zoderi.iphone");
    }

    void showsPages()
    {
        // An empty type leaves the parameter out of the request altogether; "tv" adds type=tv.
        QCOMPARE(asked(Template::buildOperation(1, {})), "v1/channel/getDetail channelId=1");
        QCOMPARE(asked(Template::buildOperation(1, "tv")), "v1/channel/getDetail channelId=1 type=tv");
        const auto page = reply<Template>(Template::buildOperation(1, "recommend"));
        QVERIFY(page->isValid() && !page->items().isEmpty());
        // One cell with an episode anywhere on the page is enough, so the flag is gathered over
        // all sections and checked after the loop.
        bool hasEpisodes = false;
        for (const auto &section : page->items()) {
            QVERIFY(!text(section->type).isEmpty() && section->templateData.count() > 0);
            // Cells may have no updates; the empty UpdateListItem given as fallback stands in for
            // them, since a null pointer would be dereferenced otherwise.
            for (const auto &cell : section->templateData.all())
                hasEpisodes |= !text(cell->updateList.all().value(0, std::make_shared<UpdateListItem>())->videoId).isEmpty();
        }
        QVERIFY(hasEpisodes);
        // Each cell with updates costs one more request: its videoId is looked up, and the
        // collectionId in the answer must equal the cid of the cell.
        for (const auto &section : page->items())       // what was watched of a series is found by the id of its collection
            for (const auto &cell : section->templateData.all())
                if (cell->updateList.count() > 0)
                    QCOMPARE(integer(cell->cid), integer(reply<PhoneVideoSourceOperation>(
                        PhoneVideoSourceOperation::getSourceWithVideoId(integer(cell->videoId), {}))->dataRecord()->collectionId));
        QVERIFY(reply<Template>(Template::buildSubOperation(1001))->items().size() > 0);

        const auto cards = reply<TrumpChannelList>(TrumpChannelList::buildOperation())->dataRecords();
        QVERIFY(!cards.isEmpty() && integer(cards[0]->admireCount) > 0 && integer(cards[0]->videoId) > 0);
        QVERIFY(!text(cards[0]->picUrl).isEmpty());
        // The picture is readable under both names, and the two must agree.
        QCOMPARE(cards[0]->image, cards[0]->picUrl);
        const auto sections = reply<UserSection>(UserSection::buildOperation())->items();
        QVERIFY(!sections.isEmpty() && !text(sections[0]->sections.all().value(0)->title).isEmpty());
        // A "sections" key in the JSON does not fill the field of that name, which stays invalid.
        QVERIFY(!mapped<UserSectionItem>(R"({"sections":[{"title":"A"}]})")->sections.isValid());
    }

    void filtersTheLibrary()
    {
        // Taken before this test saves anything, so the names are checked against the list that
        // exists without the service.
        const auto builtIn = Filter::defaultFilter();
        QVERIFY(builtIn->getCategoryFilterByName("电影"));
        QVERIFY(!builtIn->getCategoryFilterByName("戏曲"));
        const auto received = reply<Filter>(Filter::buildOperation());
        Filter::saveDefaultFilter(received);
        // Saving an empty filter must not displace a good one. The comparison below is between
        // shared pointers, so defaultFilter has to return the very object that was saved first.
        Filter::saveDefaultFilter(std::make_shared<Filter>());
        QCOMPARE(Filter::defaultFilter(), received);
        QVERIFY(JsonDataCache::singleton().loadFromDiskWithKey("zoderi.iphone.filters.json").isValid());
        // More than one item is required because the choice takes index 1. The filtered library
        // must then be smaller than the unfiltered one but not empty, which shows that the
        // condition reached the service and was applied.
        const auto section = received->getCategoryFilterByName("电影")->filterSections.all().value(0);
        QVERIFY(section && section->filterItems.count() > 1);
        const QVariantMap chosen{{text(section->filterType), section->filterItems.all()[1]->id}};
        const auto chosenFilms = reply<MediaLibrary>(MediaLibrary::buildOperation("3", 0, chosen));
        const auto films = reply<MediaLibrary>(MediaLibrary::buildOperation("3", 0, {}));
        QVERIFY(chosenFilms->count() > 0 && chosenFilms->count() < films->count());
        // A category that carries no name is still found when asked for by one, unlike the named
        // ones above, where an unknown name gives null.
        QVERIFY(mapped<Filter>(R"({"data":[{"type":"9"}]})")->getCategoryFilterByName("any"));

        // The first operation is kept because the next page is built from it. Since pushBack drops
        // items already present, 30 + 30 = 60 also proves that the two pages have no film in
        // common.
        const OperationPtr first = MediaLibrary::buildOperation("0", 1, {});
        const auto all = reply<MediaLibrary>(first);
        QCOMPARE(all->count(), 30);
        all->pushBack(*reply<MediaLibrary>(all->buildNextPageOperation(first)));
        QCOMPARE(all->count(), 60);
        // The id "101001" as text and 101001 as a number count as the same film, so 2 + 2 items
        // leave 3.
        const auto again = mapped<MediaLibrary>(R"({"data":[{"videoId":"101001"},{"videoId":9}]})");
        again->pushBack(*mapped<MediaLibrary>(R"({"data":[{"videoId":101001},{"videoId":10}]})"));
        QCOMPARE(again->count(), 3);
    }

    void searches()
    {
        // Without a second argument corr is 1, and a given "0" is passed on. With no search text
        // both parameters vanish, even though "0" was given.
        QCOMPARE(asked(SearchResult::buildOperation("山", {})), "v1/search/getResult corr=1 name=山");
        QCOMPARE(asked(SearchResult::buildOperation("山", "0")), "v1/search/getResult corr=0 name=山");
        QCOMPARE(asked(SearchResult::buildOperation({}, "0")), "v1/search/getResult");
        QVERIFY(!reply<Search>(Search::buildHotWordsOperation())->searchData().isEmpty());
        const auto suggested = reply<Search>(Search::buildAutocompleteOperation("山海"))->searchData();
        QVERIFY(!suggested.isEmpty() && text(suggested[0]->name) == "山海行" && !text(suggested[0]->descStr).isEmpty());

        const auto found = reply<SearchResult>(SearchResult::buildOperation("青石巷", {}))->dataRecord();
        QVERIFY(found && found->hitDocs.count() > 0);
        const auto series = found->hitDocs.all()[0];
        QVERIFY(!text(series->sources.all().value(0)->name).isEmpty());
        QCOMPARE(series->videos.all().value(0)->list.count(), 5);
        const auto star = reply<SearchResult>(SearchResult::buildOperation("江屿", {}))->famous();
        QVERIFY(star && star->isHasFamousInfo() && star->famousRelatedVideosCount() > 0 && !text(star->info->constellation).isEmpty());

        const auto guessed = reply<SearchGussLike>(SearchGussLike::buildGussLikeOperation("device"));
        QVERIFY(guessed->count() > 0 && !text(guessed->ver).isEmpty());
        const auto ranks = reply<SearchRankJsonData>(SearchRankJsonData::buildOperation());
        QVERIFY(ranks->count() > 0 && !text(ranks->reqid).isEmpty());
        // ver is read from the guessed record above, yet the mapping of JsonData itself must not
        // list it.
        QVERIFY(!JsonData::restObjectMapping().keys().contains("ver"));

        // A name or an entry in tablist is enough to count as information; an empty name with an
        // empty tablist is not. The entry titled "T" has no videos, so it counts as information
        // while the number of related videos is 0.
        QVERIFY(!mapped<SearchResultFamous>(R"({"info":{"name":""},"tablist":[]})")->isHasFamousInfo());
        QVERIFY(mapped<SearchResultFamous>(R"({"info":{"name":"N"}})")->isHasFamousInfo());
        const auto empty = mapped<SearchResultFamous>(R"({"tablist":[{"title":"T"}]})");
        QVERIFY(empty->isHasFamousInfo() && empty->famousRelatedVideosCount() == 0);
        // Both spellings of the key fill the same field.
        for (const char *json : {R"({"constellathion":"X"})", R"({"constellation":"X"})"})
            QCOMPARE(text(mapped<SearchResultFamousInfo>(json)->constellation), "X");
    }

    void commentsAndLikes()
    {
        const OperationPtr first = CommentConn::buildGetVideoCommentsOperation({{"videoId", "101001"}});
        const auto comments = reply<CommentConn>(first);
        QVERIFY(comments->count() > 0);
        const qint64 count = comments->count();
        // The same page is fetched and appended again; every comment is already there, so the
        // count must not move.
        comments->pushBack(*reply<CommentConn>(CommentConn::buildGetVideoCommentsOperation({{"videoId", "101001"}})));
        QCOMPARE(comments->count(), count);
        // upStatus is sent as 1 but must stay invalid after mapping, while the nested comment is
        // mapped and the key is the commentId as text.
        const auto answered = mapped<CommentData>(R"({"commentId":"7","upStatus":1,"originComment":{"commentBy":"A"}})");
        QVERIFY(text(answered->originComment->commentBy) == "A" && !answered->upStatus.isValid() && answered->key() == "7");
        QVERIFY(reply<CommentConn>(CommentConn::buildGetTopCommentsOperation({{"subject_id", "101001"}, {"type", "revozov2014"}}))->count() > 0);
        // The id comes from the list just received, so the like is for a comment the service
        // knows.
        const QVariantMap liked{{"commentId", comments->dataRecords()[0]->commentId}, {"videoId", "101001"}};
        QCOMPARE(integer(reply<CommentConn>(CommentConn::buildUpVideoCommentsOperation(liked))->err_code), 200);
        // Nobody signs in within this class, so writing a comment and listing one's own are both
        // refused: err_code is present and the record is not valid.
        for (const OperationPtr &refused : {CommentConn::buildSubmitCommentOperation({{"videoId", "101001"}, {"content", "好"}}),
                                            CommentConn::buildGetMyCommentsOperation({})}) {
            const auto signedOut = reply<CommentConn>(refused);
            QVERIFY(isPresent(signedOut->err_code) && !signedOut->isValid());
        }

        // The service keeps its count between requests, so the like is measured as a difference
        // from the value read first.
        const auto before = reply<SupportOperation>(SupportOperation::getSupport(101001))->dataRecord();
        const auto after = reply<SupportOperation>(SupportOperation::postSupport(101001, "1"))->dataRecord();
        QCOMPARE(integer(after->up), integer(before->up) + 1);
    }

    void votes()
    {
        // The word that is signed is also the uuid sent, and this user still has 10 votes.
        QVariantMap user = signedFor("uuid");
        user["uuid"] = "uuid";
        QCOMPARE(integer(reply<UserVotesOperation>(UserVotesOperation::buildOperationWithParams(user))->dataRecord()->votes), 10);
        // Here the fixed word "star" is signed, not the sid.
        QVariantMap star = signedFor("star");
        star["sid"] = "4";
        const auto before = reply<StarVotesOperation>(StarVotesOperation::buildOperationWithParams(star))->dataRecord();
        QVariantMap body = user;
        body["sid"] = "4";
        // take removes the token from the body as it puts it into the header, so this must happen
        // before the operation is built. The body keeps timestamp, uuid and sid.
        const QVariantMap header{{"X-HTTP-TOKEN", body.take("X-HTTP-TOKEN")}};
        const auto vote = reply<VoteOperation>(VoteOperation::buildOperationWithBody(body, header));
        QVERIFY(integer(vote->err_code) != 200);        // signed, but without a ticket
        // A refused vote must leave the star's total as it was.
        const auto after = reply<StarVotesOperation>(StarVotesOperation::buildOperationWithParams(star))->dataRecord();
        QCOMPARE(integer(after->votesNum), integer(before->votesNum));
    }
};

QTEST_GUILESS_MAIN(CatalogueTest)
#include "t_catalogue.moc"
