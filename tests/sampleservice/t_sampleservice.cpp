#include "TestService.h"
#include "platform/Http.h"
#include <QElapsedTimer>
#include <QJsonArray>
#include <QJsonDocument>
#include <QTest>
#include <QUrlQuery>
#include <openssl/pem.h>
#include <openssl/rsa.h>

// What the other tests rely on when they talk to the service.
class t_sampleservice : public QObject
{
    Q_OBJECT

    TestService m_service;

    HttpResult get(const QString &path, const QList<QPair<QByteArray, QByteArray>> &headers = {})
    {
        HttpRequest request;
        request.url = path.startsWith("http") ? QUrl(path) : m_service.url().resolved(QUrl(path));
        for (const auto &[name, value] : headers)
            request.setHeader(name, value);
        return sendSynchronously(request);
    }
    const QJsonObject answer(const QString &path) { return QJsonDocument::fromJson(get(path).response.body).object(); }

    // A form as "user/login" gets it.
    QByteArray post(const QString &path, const QUrlQuery &form)
    {
        HttpRequest request;
        request.method = "POST";
        request.url = m_service.url().resolved(QUrl(path));
        request.setHeader("Content-Type", "application/x-www-form-urlencoded");
        request.body = form.toString(QUrl::FullyEncoded).replace('+', "%2B").toUtf8();
        return sendSynchronously(request).response.body;
    }
    const QJsonObject posted(const QString &path, const QUrlQuery &form)
    {
        return QJsonDocument::fromJson(post(path, form)).object();
    }

    static QString encrypted(const QByteArray &certificate, const QByteArray &text, qsizetype chunk)
    {
        BIO *memory = BIO_new_mem_buf(certificate.constData(), int(certificate.size()));
        X509 *x509 = PEM_read_bio_X509(memory, nullptr, nullptr, nullptr);
        EVP_PKEY_CTX *context = EVP_PKEY_CTX_new(X509_get0_pubkey(x509), nullptr);
        EVP_PKEY_encrypt_init(context);
        EVP_PKEY_CTX_set_rsa_padding(context, RSA_PKCS1_PADDING);
        QByteArray all;
        for (qsizetype at = 0; at < text.size(); at += chunk) {
            const QByteArray part = text.mid(at, chunk);
            QByteArray cipher(256, '\0');
            size_t size = 256;
            EVP_PKEY_encrypt(context, reinterpret_cast<unsigned char *>(cipher.data()), &size,
                reinterpret_cast<const unsigned char *>(part.constData()), size_t(part.size()));
            all += cipher;
        }
        EVP_PKEY_CTX_free(context);
        X509_free(x509);
        BIO_free(memory);
        return QString::fromLatin1(all.toBase64());
    }

private slots:
    void cleanup() { m_service.set({}); }

    void aSlowLinkBringsEverythingLate()
    {
        const QString segment = "/media/108/0/0000.ts";
        const QByteArray whole = get(segment).response.body;
        m_service.set({{"127.0.0.1", QJsonObject{{"rate", whole.size() * 2}}}});
        QElapsedTimer clock;
        clock.start();
        QCOMPARE(get(segment).response.body, whole);
        QVERIFY(clock.elapsed() >= 490);
    }

    void pagesOfAList()
    {
        QCOMPARE(answer("/v1/media?typeId=1")["data"].toArray().size(), 30);
        QSet<qint64> ids;
        for (int number = 1; number <= 3; ++number) {
            for (const QJsonValue &episode :
                answer(QString("/v1/video/episodes?videoId=201001&pageCount=%1&pageSize=30").arg(number))["data"]
                    .toArray())
                ids.insert(episode["videoId"].toInteger());
        }
        QCOMPARE(ids.size(), 47);
    }

    void logHoldsWhatWasSent()
    {
        m_service.clearLog();
        get("/v1/filter?b=%E5%A5%BD&a=1");
        posted("/dispatcher.do", {{"x", "1"}});
        const QList<QJsonObject> log = m_service.log();
        QCOMPARE(log.size(), 2);
        QCOMPARE(log[0]["query"].toString(), "b=%E5%A5%BD&a=1");
        QCOMPARE(log[1]["method"].toString(), "POST");
        QCOMPARE(log[1]["body"].toString(), "x=1");
    }

    void faults()
    {
        const QString path = "/v1/mobile/getConfig";
        const auto with = [&](const QJsonObject &fault) {
            m_service.set({{path, fault}});
            return get(path);
        };
        QCOMPARE(with({{"status", 503}}).response.status, 503);
        QCOMPARE(with({{"drop", true}}).response.status, 0);
        QVERIFY(QJsonDocument::fromJson(with({{"body", "half"}}).response.body).isNull());
        QCOMPARE(with({{"body", "huge"}}).response.body.size() / 1024 / 1024, 50);
        const QJsonObject changed =
            QJsonDocument::fromJson(with({{"values", QJsonObject{{"data.feedback.switcher", 0}}}}).response.body)
                .object();
        QCOMPARE(changed["data"]["feedback"]["switcher"].toInt(-1), 0);
        QCOMPARE(with({{"status", 500}, {"times", 1}}).response.status, 500);
        QCOMPARE(get(path).response.status, 200);
    }

    // From a source to the film: another node when one has failed, a part of a file when a part is asked for.
    void dispatch()
    {
        const QJsonValue source = answer("/v6/video/getSource?videoId=101001")["data"];
        const QString address = source["videoDomains"][0].toString() + source["videoSources"][1]["url"].toString();
        const QUrl first(answer(address)["info"].toString()),
            second(answer(address + "&svrip=127.0.0.2")["info"].toString());
        QCOMPARE(first.host(), "127.0.0.2");
        QCOMPARE(second.host(), "127.0.0.3");
        const HttpResult part = get(second.resolved(QUrl("film.mp4")).toString(), {{"Range", "bytes=4-7"}});
        QCOMPARE(part.response.status, 206);
        QCOMPARE(part.response.body, "ftyp");
        QVERIFY(get(second.toString()).response.body.contains("#EXT-X-ENDLIST"));
        m_service.set({{"127.0.0.2", QJsonObject{{"drop", true}}}});
        QCOMPARE(get(first.toString()).response.status, 0);
    }

    void refusals_data()
    {
        QTest::addColumn<int>("videoId");
        QTest::addColumn<int>("code");
        QTest::addColumn<bool>("hasTrial");
        QTest::newRow("free") << 101001 << 200 << true;
        QTest::newRow("paid, with a trial") << 103001 << 10022 << true;
        QTest::newRow("for members") << 104001 << 10022 << false;
        QTest::newRow("to sign in for") << 105001 << 10007 << false;
        QTest::newRow("for a newer version") << 106001 << 10021 << false;
        QTest::newRow("for other regions") << 107001 << 100023 << false;
    }
    void refusals()
    {
        QFETCH(int, videoId);
        const QJsonObject reply = answer(QString("/v6/video/getSource?videoId=%1").arg(videoId));
        QTEST(reply["err_code"].toInt(), "code");
        QTEST(!reply["data"]["videoSources"].toArray().isEmpty(), "hasTrial");
    }

    void signInAndBuy()
    {
        const QByteArray certificate = get("/v1/getRsaKey").response.body;
        const auto signIn = [&](const QString &name, const QByteArray &password) -> const QJsonObject {
            return posted("/v1/user/login", {{"username", name}, {"password", encrypted(certificate, password, 4)}});
        };
        QCOMPARE(signIn("xiaoman", "wrong")["err_code"].toInt(), 10002);
        QCOMPARE(
            posted("/v1/user/login", {{"username", "xiaoman"}, {"password", "zoderi2016"}})["err_code"].toInt(), 10002);
        const QString ticket = signIn("xiaoman", "zoderi2016")["data"]["ticket"].toString();
        QVERIFY(!ticket.isEmpty());

        const QString source = "/v6/video/getSource?videoId=103001&ticket=" + ticket;
        QCOMPARE(answer(source)["err_code"].toInt(), 10022);
        const QUrlQuery form{{"ticket", ticket}, {"productId", "zoderi.single.5"}, {"videoId", "103001"}};
        const QString order = posted("/v1/iap/order", form)["data"]["orderId"].toString();
        const auto prove = [&](const QString &sent, const QString &paid, const char *product, const char *transaction) {
            const QJsonDocument receipt({{"orderId", paid}, {"productId", product}, {"transactionId", transaction}});
            return posted("/v1/iap/receiptProving",
                {{"ticket", ticket}, {"orderId", sent}, {"appleOrderId", transaction},
                    {"receipt", receipt.toJson().toBase64().toPercentEncoding()}})["err_code"].toInt();
        };
        const QString second = posted("/v1/iap/order", form)["data"]["orderId"].toString();
        QCOMPARE(prove("another", "another", "zoderi.single.5", "1"), 10009);
        QCOMPARE(prove(order, second, "zoderi.single.5", "1"), 10009);
        QCOMPARE(prove(order, order, "zoderi.single.3", "1"), 10009);
        QCOMPARE(prove(order, order, "zoderi.single.5", "1"), 200);
        QCOMPARE(prove(order, order, "zoderi.single.5", "1"), 200);
        QCOMPARE(prove(second, second, "zoderi.single.5", "1"), 10009);
        QCOMPARE(answer(source)["err_code"].toInt(), 200);
        QCOMPARE(posted("/v1/iap/order", form)["err_code"].toInt(), 10002);         // it isn't sold twice
        QVERIFY(!get("/v1/iap/getProduct?videoId=103001&iapType=SingleFirst&ticket=" + ticket.toUtf8()).response.body.contains("zoderi.single"));
        posted("/v1/user/logout", {{"ticket", ticket}});
        QCOMPARE(answer(source)["err_code"].toInt(), 10022);
    }

    // Ad requests have no ticket.
    void membersSeeNoAds()
    {
        const auto ads = [&](const char *viewer) {
            return post("/video/player", {{"p", QString(R"({"u": {%1}})").arg(viewer)}, {"v", "vid=102001&ads=full"}});
        };
        QVERIFY(ads(R"("acid": 10001)").contains("<VipNoAd>1<"));
        QVERIFY(ads(R"("acid": 10002)").contains("<MediaFile>"));   // was one
        QVERIFY(ads(R"("id": 10001)").contains("<MediaFile>"));     // nobody is signed in
    }

    void isKnownAgainAfterARestart()
    {
        const auto isSignedIn = [&](const QString &ticket) {
            return answer("/v1/mobile/checkTicketState?ticket=" + ticket)["data"]["ticketState"].toBool();
        };
        const QUrlQuery form{{"mobile", "13800000002"}, {"code", "246810"}};
        const QString ticket = posted("/v1/user/mobileCodeLogin", form)["data"]["ticket"].toString(),
                      ended = posted("/v1/user/mobileCodeLogin", form)["data"]["ticket"].toString();
        posted("/v1/user/logout", {{"ticket", ended}});
        posted("/v1/comment/write", {{"ticket", ticket}, {"videoId", "101001"}, {"content", "hello"}});
        const QUrl address = m_service.url();
        m_service.stop();
        m_service.start();
        QCOMPARE(m_service.url(), address);
        QVERIFY(isSignedIn(ticket) && !isSignedIn(ended));
        QCOMPARE(answer("/v1/comment/read?videoId=101001")["data"][0]["comment"].toString(), "hello");
    }

    void refusesToStart_data()
    {
        QTest::addColumn<QStringList>("arguments");
        QTest::newRow("unknown option") << QStringList{"--prot", "1"};
        QTest::newRow("no port") << QStringList{"--port", "70000"};
        QTest::newRow("port in use") << QStringList{"--port", QString::number(m_service.url().port())};
    }
    void refusesToStart()
    {
        QFETCH(QStringList, arguments);
        QProcess program;
        program.start(QCoreApplication::applicationDirPath() + "/sampleservice", arguments);
        QVERIFY(program.waitForFinished());
        QVERIFY(program.exitCode() != 0);
        QCOMPARE(program.readAllStandardError().count('\n'), 1);
    }
};

QTEST_MAIN(t_sampleservice)
#include "t_sampleservice.moc"
