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
