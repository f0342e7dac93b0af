#include "NetworkModel/JsonData.h"
#include <QJsonDocument>
#include <QtTest>

class Badge : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(Badge, PhoneRestAutoMappingObject)
    VALUE(icon)
    VALUE(show)
public:
    static void map(RestObjectMapping &table) { table.mapOneKey("Icon", "icon"); }
};

class Episode : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(Episode, PhoneRestAutoMappingObject)
    VALUE(title)
    ONE(Badge, badge)
    MANY(Episode, parts)
};

class EpisodeConn : public JsonData
{
    Q_GADGET
    RECORD(EpisodeConn, JsonData)
    VALUE(ver)
    VALUE(unmapped)
    DATA_MANY(Episode, "ver")
};

// Its list's name leads to its element class.
class PagePart : public RestAutoMappingObject
{
    Q_GADGET
    RECORD(PagePart, RestAutoMappingObject)
    LIST(numbers)
public:
    static bool onePropertyAsEmptyMapping() { return true; }
};

class Shelf : public RestAutoMappingObject
{
    Q_GADGET
    RECORD(Shelf, RestAutoMappingObject)
    VALUE(videoId)
    VALUE(categoryId)
    LIST(parts)
    LIST(names)
public:
    static QString classPrefix() { return QStringLiteral("Page"); }
    static bool trimId() { return true; }
};

// Declares two more fields than its base.
class Special : public Episode
{
    Q_GADGET
    RECORD(Special, Episode)
    VALUE(host)
    VALUE(guest)
public:
    static void map(RestObjectMapping &table) { table.mapOneKey("Guest", "guest"); }
};

static std::shared_ptr<EpisodeConn> reply(const char *json)
{
    return std::dynamic_pointer_cast<EpisodeConn>(
        EpisodeConn::restObjectMapping().processObject(QJsonDocument::fromJson(json).object()));
}

class RecordTest : public QObject
{
    Q_OBJECT
private slots:
    void mapsAReplyAsDeclared()
    {
        const auto mapped = reply(R"({"err_code":"200","ver":3,"unmapped":1,"data":[
            {"title":7,"badge":{"Icon":"a.png","show":true},"parts":[{"title":"b"},5,[{"title":"lost"}]]},
            9, {"title":null,"badge":[1]}]})");
        QVERIFY(mapped && mapped->isValid());
        QCOMPARE(mapped->count(), 2);
        QCOMPARE(integer(mapped->ver), 3);
        QVERIFY(!mapped->unmapped.isValid());
        const auto episodes = mapped->dataRecords();
        QCOMPARE(episodes[0]->title.typeId(), int(QMetaType::LongLong));    // stays a number
        QCOMPARE(text(episodes[0]->title), "7");
        QCOMPARE(text(episodes[0]->badge->icon), "a.png");
        QCOMPARE(episodes[0]->parts.all().size(), 1);
        QVERIFY(!episodes[1]->badge);
        QCOMPARE(text(episodes[1]->badge->icon), "");                       // reads through what is absent
    }

    void derivesATable()
    {
        const auto shelf = std::dynamic_pointer_cast<Shelf>(Shelf::restObjectMapping().processObject(
            QJsonDocument::fromJson(R"({"id":5,"videoId":6,"Names":["x"],"names":["a",1],"parts":[[1,2],{"numbers":3},"x",{"":[4]}]})").object()));
        QCOMPARE(shelf->categoryId, 5);                                     // the later of two that read "id"
        QVERIFY(!shelf->videoId.isValid());
        QCOMPARE(shelf->names.toList(), QVariantList({"a", 1}));
        const auto parts = records<PagePart>(shelf->parts);
        QCOMPARE(parts.size(), 3);
        QCOMPARE(parts[0]->numbers.toList(), QVariantList({1, 2}));
        QVERIFY(!parts[1]->numbers.isValid());
        QCOMPARE(parts[2]->numbers.toList(), QVariantList({4}));
        QVERIFY(!Shelf::restObjectMapping().processArray({}));
    }

    void theLooksGetNoListForAValue()
    {
        Badge badge;
        badge.icon = QVariantMap{{"a", 1}};
        badge.show = QVariantList{1};
        QCOMPARE(shown(badge), QVariantMap({{"icon", ""}, {"show", ""}}));
    }

    void shorthandsNameThePropertyFirst()
    {
        RestObjectMapping table(Badge::staticRecordClass());
        table.mapOnePropertiesToKeys({{"icon", "picture"}});
        table.mapManyPropertiesToKeys({{"show", "places"}});
        const auto mapped = [&](const char *json) { return table.processObject(QJsonDocument::fromJson(json).object())->toDictionary(); };
        QCOMPARE(mapped(R"({"picture":"a","places":[1]})"), QVariantMap({{"icon", "a"}, {"show", QVariantList{1}}}));
        table.mapOneProperty("icon");
        table.mapManyProperty("show");
        QCOMPARE(mapped(R"({"icon":"b","show":"no list"})"), QVariantMap({{"icon", "b"}}));
    }

    void aRecordAddsToItsBase()
    {
        const auto special = std::dynamic_pointer_cast<Special>(Special::restObjectMapping().processObject(
            QJsonDocument::fromJson(R"({"title":"a","badge":{"Icon":"b"},"host":"c","Guest":"d"})").object()));
        QCOMPARE(text(special->title) + text(special->badge->icon) + text(special->host) + text(special->guest), "abcd");
        QCOMPARE(special->properties(), QStringList({"host", "guest", "title", "badge", "parts"}));
        QCOMPARE(special->toDictionary().keys(), QStringList({"badge", "guest", "host", "title"}));
    }

    void anEnvelopeIsValidWithDataAnd200()
    {
        QVERIFY(reply(R"({"err_code":200,"data":[]})")->isValid());
        QVERIFY(!reply(R"({"err_code":200})")->isValid());
        QVERIFY(!reply(R"({"err_code":404,"data":[]})")->isValid());
    }

    void equalRecordsGiveEqualBytesAndComeBack()
    {
        const char *json = R"({"err_code":200,"ver":3,"data":[{"title":"x","badge":{"Icon":"a.png"}}]})";
        const auto bytes = Archive::bytes(objectOf(reply(json)));
        QVERIFY(bytes);
        QCOMPARE(*bytes, *Archive::bytes(objectOf(reply(json))));
        const auto back = record<EpisodeConn>(*Archive::value(*bytes));
        QVERIFY(back && back->isValid());
        QVERIFY(!back->ver.isValid());                                      // an envelope keeps its three fields
        QCOMPARE(text(back->dataRecords()[0]->badge->icon), "a.png");
        for (int cut = 0; cut < bytes->size(); ++cut)
            QVERIFY(!Archive::value(bytes->left(cut)));
    }
};

QTEST_GUILESS_MAIN(RecordTest)
#include "t_record.moc"
