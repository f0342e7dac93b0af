/*
 * Sends requests through a network model to a local server and checks the request on the wire, the
 * callbacks and the failure records on the bus. An Exchange holds server, configuration and model
 * together; its run() attaches callbacks, hands the operation to the model and waits for the end,
 * so a test can read replies, errors and asked directly afterwards. One operation can go through
 * run() several times with changed settings. Records are gathered for one test at a time, between
 * init() and cleanup().
 */
#include "BaseKit/FailureRecord.h"
#include "NetworkModel/NetworkConfig.h"
#include "NetworkModel/NetworkModel.h"
#include "Server.h"
#include "TestService.h"
#include "platform/Bundle.h"
#include "platform/Bus.h"
#include <QTest>

class Part : public RestAutoMappingObject
{
    Q_GADGET
    RECORD(Part, RestAutoMappingObject)
    VALUE(name)
};

// err_code and parts are required while title may be missing; the rows about missing keys rely on
// this.
class Answer : public RestAutoMappingObject, public RIVOReplyModelProtocol
{
    Q_GADGET
    RECORD(Answer, RestAutoMappingObject)
    VALUE(err_code)
    OPTIONAL(title)
    MANY(Part, parts)
public:
    // Decides whether a reply may be kept in the cache, not whether it is delivered: one with
    // err_code 500 still reaches the caller.
    bool validate() const override { return integer(err_code) == 200; }
};

class t_networkmodel : public QObject
{
    Q_OBJECT

    const TestHome home;
    QList<QVariantMap> records;

    // A server that gives one answer, and a model that asks it.
    struct Exchange
    {
        QByteArray answer;
        Server::Request asked;
        // The handler reads answer when a request comes in, so a test can change it between runs.
        // It holds this, so an Exchange must stay where it was made.
        Server server{[this](QTcpSocket *socket, const Server::Request &request) {
            asked = request;
            answer.isEmpty() ? socket->abort() : void(socket->write(answer));
        }};
        std::shared_ptr<NetworkConfig> config = std::make_shared<NetworkConfig>();
        std::shared_ptr<NetworkModel> model = std::make_shared<NetworkModel>();
        QVariantList replies;
        QList<Error> errors;

        explicit Exchange(const QByteArray &answer = reply("{}")) : answer(answer)
        {
            // The slash at the end matters: "call" has to become /base/call, and URL resolution
            // would replace a last part that has no slash behind it.
            config->baseUrl = server.url("/base/").toString();
            config->canStatistics = true;
            model->loadWithConfig(config);
        }

        void run(const RIVORequestOperation::Ptr &operation)
        {
            replies.clear();
            errors.clear();
            operation->setCompletionBlock([this](auto, const QVariant &reply) { replies << reply; },
                                          [this](auto, const Error &error) { errors << error; });
            model->requestWithOperation(operation);
            // requestOperation is a weak pointer, so the lock keeps the exchange alive while the
            // loop waits.
            const auto exchange = operation->requestOperation.lock();
            QTRY_VERIFY(!exchange->success && !exchange->failure);      // it gives its callbacks back when it is done
        }
    };

    static RIVORequestOperation::Ptr request(const QString &method = "GET", const QString &url = "call")
    {
        auto made = std::make_shared<RIVORequestOperation>();
        made->method = method;
        made->URLString = url;
        return made;
    }

private slots:
    void init()
    {
        records.clear();
        Bus::subscribe(this, "StatisticsModelRecordNotification", [this](const QVariantMap &record) { records << record; });
    }
    void cleanup() { Bus::unsubscribe(this); }

    void readsReplies_data()
    {
        QTest::addColumn<QByteArray>("answer");
        QTest::addColumn<int>("type");
        QTest::addColumn<bool>("mapped");
        QTest::addColumn<QString>("outcome");           // what the caller gets: the body, a title, or an error
        QTest::addColumn<QString>("record");
        const QByteArray good = R"({"err_code":200,"title":"<b>&quot;x&quot;</b>","parts":[{"name":"a"},{"name":"b"}]})";
        QTest::newRow("raw") << reply("abc") << 0 << false << "abc" << "";
        QTest::newRow("raw and empty") << reply("") << 0 << false << "" << "";
        QTest::newRow("raw with a class") << reply(good) << 0 << true << "rivo.json.parse 0 json mapping error params." << "";
        // The caller gets the body as it was sent, spaces included.
        QTest::newRow("JSON without a class") << reply("{\"a\" : 1}") << 1 << false << "{\"a\" : 1}" << "";
        // canFilterHTML, which the test switches on, removes the tags and turns the entities into
        // quotes; the 2 counts the parts.
        QTest::newRow("mapped") << reply(good) << 1 << true << "\"x\" 2" << "";
        // A status of 203 still delivers the reply but leaves a record whose code ends in the
        // status.
        QTest::newRow("another status of success") << reply(good, "203 Fine") << 1 << true << "\"x\" 2" << "01.10203";
        QTest::newRow("no JSON") << reply("<html>") << 1 << false << "rivo.json.parse 0 json parse failed." << "01.100001";
        // A type the model doesn't know ends as a parse error even though the body is good JSON.
        QTest::newRow("unknown type") << reply(good) << 7 << false << "rivo.json.parse 0 json parse failed." << "01.100001";
        QTest::newRow("a list") << reply("[]") << 1 << true << "rivo.json.parse 0 json mapping error params." << "";
        QTest::newRow("a key missing") << reply(R"({"err_code":200})") << 1 << true
                                       << "rivo.json.mapping 1 The required key parts is missing." << "";
        // The message gives the path to the nested key, and null counts as missing.
        QTest::newRow("a key missing below") << reply(R"({"err_code":200,"parts":[{"name":null}]})") << 1 << true
                                             << "rivo.json.mapping 1 The required key parts.name is missing." << "";
        QTest::newRow("another type") << reply(R"({"err_code":200,"parts":["a"]})") << 1 << true
                                      << "rivo.json.mapping 2 parts is not a dictionary." << "";
        // A refusal by status is recorded; the lost connection in the next row reaches the caller
        // but leaves no record.
        QTest::newRow("refused") << reply("no", "500 No") << 1 << true << "-1011" << "01.100002";
        QTest::newRow("connection lost") << QByteArray() << 1 << true << "-1005" << "";
    }
    void readsReplies()
    {
        QFETCH(QByteArray, answer);
        QFETCH(int, type);
        QFETCH(bool, mapped);
        QFETCH(QString, outcome);
        QFETCH(QString, record);
        Exchange exchange(answer);
        exchange.config->canFilterHTML = true;
        const auto operation = request("POST", "call?ticket=secret&a=1");
        operation->responseType = type;
        if (mapped)
            operation->setReplyClass<Answer>();
        exchange.run(operation);
        QCOMPARE(exchange.replies.size() + exchange.errors.size(), 1);
        // The global record() is meant, as the local string of that name hides it. The branches
        // bring the result into the form of the outcome column: title and count, body, bare code,
        // or domain with code and description.
        if (const auto answer = exchange.replies.isEmpty() ? nullptr : ::record<Answer>(exchange.replies[0]))
            QCOMPARE(QString("%1 %2").arg(text(answer->title)).arg(answer->parts.count()), outcome);
        else if (exchange.errors.isEmpty())
            QCOMPARE(exchange.replies[0].toByteArray(), outcome.toUtf8());
        else if (const Error &error = exchange.errors[0]; !error.domain.startsWith("rivo"))
            QCOMPARE(QString::number(error.code), outcome);
        else
            QCOMPARE(QString("%1 %2 %3").arg(error.domain).arg(error.code).arg(error.description), outcome);
        // value(0) gives an empty map when nothing was recorded, which matches an empty
        // expectation.
        QCOMPARE(records.value(0).value("error_code").toString(), record);
        QVERIFY(!records.value(0).value("error_detail").toString().contains("secret"));
    }

    void buildsTheRequestAsDescribed()
    {
        Exchange exchange;
        exchange.model->setDefaultRequestParams({{"os", "iOS"}});
        const auto operation = request("GET", "call");
        operation->requestParams = {{"os", "mine"}, {"id", 7}};
        operation->customRequestHeaders = {{"X-One", "1"}};
        exchange.run(operation);
        // Defaults stay out until useDefaultParams is set; then they win over the request's own
        // values, so os changes from mine to iOS. The keys come out sorted.
        QCOMPARE(exchange.asked.target, "/base/call?id=7&os=mine");
        QVERIFY(exchange.asked.head.toLower().contains("x-one: 1"));
        operation->useDefaultParams = true;
        exchange.run(operation);
        QCOMPARE(exchange.asked.target, "/base/call?id=7&os=iOS");

        // For POST the same parameters move into the body. As JSON the 7 stays a number, and
        // customHttpBody then replaces them altogether.
        operation->method = "POST";
        exchange.run(operation);
        QCOMPARE(exchange.asked.body, "id=7&os=iOS");
        operation->requestSerializeType = HttpManager::Json;
        exchange.run(operation);
        QCOMPARE(exchange.asked.body, R"({"id":7,"os":"iOS"})");
        operation->customHttpBody = "own";
        exchange.run(operation);
        QCOMPARE(exchange.asked.body, "own");

        // A copy has no link to the exchange already run. Its customURLRequest overrules the other
        // settings: PUT replaces POST, and "body" replaces "own".
        const auto finished = operation->copy();
        QVERIFY(finished->requestOperation.expired());
        finished->customURLRequest = HttpRequest{"PUT", exchange.server.url("/as/it/is"), {}, "body", 3, 0};
        exchange.run(finished);
        QCOMPARE(exchange.asked.method, "PUT");
        QCOMPARE(exchange.asked.target, "/as/it/is");
        QCOMPARE(exchange.asked.body, "body");

        exchange.config->requestTiemout = 12;
        // An interval of 0 means the request has none of its own, so the configured 12 applies;
        // 2.5 wins over it.
        const auto timeoutOf = [&](double own) {
            const auto timed = request();
            timed->timeoutInterval = own;
            timed->useSync = true;
            exchange.model->requestWithOperation(timed);
            return timed->requestOperation.lock()->request.timeout;
        };
        QCOMPARE(timeoutOf(0), 12.);
        QCOMPARE(timeoutOf(2.5), 2.5);
    }

    void answersFromTheCacheFirst()
    {
        const auto says = [](const char *title, int code = 200) {
            return reply(QString(R"({"err_code":%1,"title":"%2","parts":[]})").arg(code).arg(title).toUtf8());
        };
        Exchange exchange(says("one"));
        // Joins what the callbacks heard in order, so "one kept, two new" means that the cached
        // reply came first and the server's second.
        const auto ask = [&](int argument) {
            const auto operation = request("GET", "call?ticket=t");
            operation->requestParams = {{"argument", argument}};
            operation->responseType = RIVORequestOperation::Json;
            operation->enableCache = true;
            operation->setReplyClass<Answer>();
            exchange.run(operation);
            QStringList heard;
            for (const QVariant &reply : exchange.replies)
                heard << text(record<Answer>(reply)->title) + (record<Answer>(reply)->isFromCache() ? " kept" : " new");
            return heard.join(", ");
        };
        QCOMPARE(ask(1), "one new");
        // A server reply equal to the kept one isn't reported again.
        QCOMPARE(ask(1), "one kept");
        QCOMPARE(ask(2), "one new");                    // other arguments, another reply
        exchange.answer = says("two");
        QCOMPARE(ask(1), "one kept, two new");
        exchange.answer = says("broken", 500);
        // The broken reply is held back because a kept one has been given; for argument 3 nothing
        // is kept, so it is passed on.
        QCOMPARE(ask(1), "two kept");
        QCOMPARE(ask(3), "broken new");
        QCOMPARE(ask(3), "broken new");                 // and wasn't kept
    }

    void sharesOneConfiguredModel()
    {
        const auto shared = NetworkModel::sharedModel();
        QCOMPARE(NetworkModel::operationManager().networkConfig(), NetworkConfig::sharedConfig());
        QVERIFY(NetworkModel::operationManager().baseUrl.isValid());
        QVERIFY(flag(NetworkConfig::sharedConfig()->canStatistics));

        NetworkConfig incomplete;
        QVariantMap list = Bundle::propertyList("NetworkConfig");
        QVERIFY(recordFromDictionary<NetworkConfig>(list));
        QCOMPARE(dictionaryFromRecord(*NetworkConfig::sharedConfig()), list);
        // baseUrl is required, so the list without it is refused. Loading a different property
        // list must leave the configuration empty rather than half filled.
        list.remove("baseUrl");
        QVERIFY(!recordFromDictionary<NetworkConfig>(list));
        incomplete.loadWithPlist("HTTPCaptureConfig");
        QVERIFY(incomplete.toDictionary().isEmpty());
    }

    void recordsFailures()
    {
        // A null code becomes an empty one. The ticket is cut out of the detail while the
        // parameter behind it stays.
        publishRecordNotification({}, "track:x____url:http://h/?ticket=secret&a=1", false);
        publishRecordNotification("03.", {}, true);
        publishFailureRecord("01.1", "x");
        QTRY_COMPARE(records.size(), 3);
        QCOMPARE(records[0].value("error_code"), QVariant(""));
        QCOMPARE(records[0].value("use_sync"), QVariant("0"));
        QVERIFY(!text(records[0]["error_detail"]).contains("secret"));
        QVERIFY(text(records[0]["error_detail"]).endsWith("&a=1"));
        QCOMPARE(records[1].value("use_sync"), QVariant("1"));
        QVERIFY(!records[2].contains("use_sync"));

        QVariantMap user;
        Bus::subscribe(this, "StatisticsModelInstallNotification", [&](const QVariantMap &data) { user = data; });
        // With three arguments a null nickname arrives as an empty string; the form with two sends
        // no uuid at all.
        publishInstallNotification("u", "1", {});
        QCOMPARE(user, (QVariantMap{{"uuid", "u"}, {"uid", "1"}, {"nickname", ""}}));
        publishInstallNotification("1", "n");
        QCOMPARE(user, (QVariantMap{{"uid", "1"}, {"nickname", "n"}}));
    }
};

QTEST_GUILESS_MAIN(t_networkmodel)
#include "t_networkmodel.moc"
