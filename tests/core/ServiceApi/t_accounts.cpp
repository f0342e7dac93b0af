/*
 * Checks what is kept about the viewer and the application: user, ticket, account, settings,
 * configuration and the key for passwords. Most tests save through an accesser, reload
 * UserDefaults or Keychain to drop what is in memory, and read again. init() gives every test a
 * new home and reloads both, since they would otherwise still hold the last test's values. KeyPair
 * makes a certificate to encrypt with and keeps the private half, so that a test can decrypt the
 * result, and user() builds a record from JSON through the same mapping as a reply.
 */
#include "BaseKit/KeyChainUtils.h"
#include "ServiceApi/ApplicationConfig.h"
#include "ServiceApi/ModuleConfig.h"
#include "unused/core/NetConfig.h"
#include "ServiceApi/RSADataAccesser.h"
#include "ServiceApi/ReviewStateAccesser.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "ServiceApi/UserInfoData.h"
#include "Shortages.h"
#include "TestService.h"
#include "platform/Bundle.h"
#include "platform/Device.h"
#include "platform/Folders.h"
#include "platform/Keychain.h"
#include "platform/UserDefaults.h"
#include <QDirIterator>
#include <QJsonDocument>
#include <QtTest>
#include <openssl/pem.h>
#include <openssl/rsa.h>

// A key pair of the test's own, in a certificate that expired long ago.
struct KeyPair
{
    // The certificate is signed with its own key. X509_set_pubkey takes a reference of its own, so
    // freeing the certificate leaves key valid until the destructor.
    explicit KeyPair(int bits) : key(EVP_RSA_gen(bits))
    {
        X509 *certificate = X509_new();
        // Valid from two hours ago until one hour ago. The tests that encrypt with it rely on
        // these dates being ignored.
        X509_gmtime_adj(X509_getm_notBefore(certificate), -7200);
        X509_gmtime_adj(X509_getm_notAfter(certificate), -3600);
        X509_set_pubkey(certificate, key);
        X509_sign(certificate, key, EVP_sha256());
        BIO *memory = BIO_new(BIO_s_mem());
        PEM_write_bio_X509(memory, certificate);
        char *text = nullptr;
        // The text belongs to the BIO and has no terminating zero, so it is copied with its size
        // before the BIO is freed.
        const long size = BIO_get_mem_data(memory, &text);
        pem = QString::fromLatin1(text, size);
        BIO_free(memory);
        X509_free(certificate);
    }
    ~KeyPair() { EVP_PKEY_free(key); }

    // Undoes the encryption block by block. The block is the key size in bytes, 128 for 1024 bits,
    // and cipher has to be a whole number of blocks.
    QString decrypted(const QByteArray &cipher, int block) const
    {
        QByteArray plain;
        EVP_PKEY_CTX *context = EVP_PKEY_CTX_new(key, nullptr);
        EVP_PKEY_decrypt_init(context);
        for (qsizetype at = 0; at < cipher.size(); at += block) {
            uchar part[1024];
            // Goes in as the room in part and comes out as the length of the plain text, so it has
            // to be set again for each block.
            size_t size = sizeof part;
            if (EVP_PKEY_decrypt(context, part, &size, reinterpret_cast<const uchar *>(cipher.constData()) + at, size_t(block)) > 0)
                plain.append(reinterpret_cast<char *>(part), qsizetype(size));
        }
        EVP_PKEY_CTX_free(context);
        // Decoded once all blocks are joined, because a character of several bytes may be split
        // between two chunks.
        return QString::fromUtf8(plain);
    }
    EVP_PKEY *key;
    QString pem;
};

// Gives null if the mapping yields another type.
static std::shared_ptr<UserInfoData> user(const char *json)
{
    return std::dynamic_pointer_cast<UserInfoData>(UserInfoData::restObjectMapping().processObject(QJsonDocument::fromJson(json).object()));
}

class AccountsTest : public QObject
{
    Q_OBJECT
    std::unique_ptr<TestHome> home;
private slots:
    void init()
    {
        home = std::make_unique<TestHome>();
        UserDefaults::reload();
        Keychain::reload();
        // The type becomes the start of the keys that settings are stored under, such as
        // "zoderi.iphone.nonwifi".
        ApplicationConfig::configApplicationType("zoderi.iphone");
    }

    void theUserSurvivesARestartAndLeavesNothingInTheClear()
    {
        QVERIFY(!UserInfoAccesser::isLogin());
        // Without a user there is still a record to read from, with its fields unset, so callers
        // need no null check.
        QVERIFY(!UserInfoAccesser::getUserInfo()->uid.isValid());
        const auto signedIn = user(R"({"uid":7,"nickname":"小明","ticket":"TICKET-7","vipInfo":{"VipDescUrl":"v.html","showVipIcon":1}})");
        UserInfoAccesser::saveUserData(signedIn);
        UserInfoAccesser::saveUserTicket("TICKET-7");
        // An account with an empty password is not stored at all.
        UserInfoAccesser::saveAccountToKeyChain("小明", "ming", "");
        QVERIFY(UserInfoAccesser::getAccountFromKeyChain().isEmpty());
        UserInfoAccesser::saveAccountToKeyChain("小明", "ming", "PASSWORD-7");
        // Writes the settings out, then makes both stores read from disk again, which stands for a
        // restart.
        UserDefaults::synchronize();
        UserDefaults::reload();
        Keychain::reload();

        QCOMPARE(UserInfoAccesser::getUserTicket(), "TICKET-7");
        QCOMPARE(text(UserInfoAccesser::getUserInfo()->vipInfo->vipDescUrl), "v.html");
        QCOMPARE(UserInfoAccesser::getAccountFromKeyChain().value("passWord"), "PASSWORD-7");
        // Looks through every file below the home folder, hidden ones too, for the ticket or the
        // password as plain text.
        QDirIterator files(Folders::home(), QDir::Files | QDir::Hidden, QDirIterator::Subdirectories);
        int seen = 0;
        for (; files.hasNext(); ++seen) {
            QFile file(files.next());
            QVERIFY(file.open(QIODevice::ReadOnly));
            const QByteArray content = file.readAll();
            QVERIFY2(!content.contains("TICKET-7") && !content.contains("PASSWORD-7"), qPrintable(file.fileName()));
        }
        // Without a file to read, the loop above would pass having checked nothing.
        QVERIFY(seen > 0);

        UserInfoAccesser::saveUserTicket({});
        UserInfoAccesser::saveUserData(nullptr);
        Keychain::reload();
        QVERIFY(!UserInfoAccesser::isLogin());
        QVERIFY(!UserInfoAccesser::getUserInfo()->uid.isValid());
        QCOMPARE(UserInfoAccesser::getAccountFromKeyChain().value("account"), "ming");     // stays for the next time
        UserInfoAccesser::deleteAccountInKeyChain();
        QVERIFY(UserInfoAccesser::getAccountFromKeyChain().isEmpty());
    }

    void signingInAndOutHoldsOnAFullDisk()
    {
        // Signing in and signing out are the same two steps; an empty ticket with a null user
        // signs out.
        const auto become = [](const char *ticket, const std::shared_ptr<UserInfoData> &who) {
            UserInfoAccesser::saveUserTicket(ticket);
            UserInfoAccesser::saveUserData(who);
        };
        become("TICKET-7", user(R"({"uid":7})"));
        // The disk still holds user 7, and the sign-out can't be written over it. What is in
        // memory must count all the same, or the viewer would stay signed in.
        during<FullDisk>([&] { become("", nullptr); });
        QVERIFY(!UserInfoAccesser::isLogin() && !UserInfoAccesser::getUserInfo()->uid.isValid());
        during<FullDisk>([&] { become("TICKET-8", user(R"({"uid":8})")); });
        QCOMPARE(UserInfoAccesser::getUserTicket(), "TICKET-8");
        QCOMPARE(integer(UserInfoAccesser::getUserInfo()->uid), 8);

        // The first save with room on the disk is for another item. After the reload TICKET-8 must
        // be there too, so it must have been written by then and not just held in memory.
        QCOMPARE(KeyChainUtils::save("other", 1), Keychain::ok);        // there is room again
        Keychain::reload();
        QCOMPARE(UserInfoAccesser::getUserTicket(), "TICKET-8");
    }

    void webPagesGetAFlatUser()
    {
        // A user with nothing but a uid gives an empty map.
        QVERIFY(user(R"({"uid":7})")->getUserInfoDic().isEmpty());
        const QVariantMap flat = user(R"({"ticket":"t","isThird":1,"vipInfo":{"vipIcon":"i"}})")->getUserInfoDic();
        // Values missing from the reply are filled with empty text, so a page finds the same keys
        // each time: vipInfo has 6 although the JSON names one.
        QCOMPARE(flat.value("uid"), QVariant(QString()));
        QCOMPARE(flat.value("vipInfo").toMap().size(), 6);
        QVERIFY(!flat.contains("isThird"));
        QCOMPARE(flat.size(), 12);
    }

    void theReviewAccountIsLent()
    {
        // Nothing has been saved to lend yet, so this must leave the viewer signed out.
        ReviewStateAccesser::reWriteReviewTicket();
        QVERIFY(!UserInfoAccesser::isLogin());
        QCOMPARE(ReviewStateAccesser::getReviewStatus() + ReviewStateAccesser::getReviewTicket(), "");
        QVERIFY(!ReviewStateAccesser::alreadyFirstRewriteReviewUser());
        ReviewStateAccesser::setAlreadyFirstRewriteReviewUser();
        QVERIFY(ReviewStateAccesser::alreadyFirstRewriteReviewUser());
        ReviewStateAccesser::saveReviewTicket(user(R"({"uid":1,"ticket":""})"));
        // Now there is a saved account, and it takes the place of the viewer's own: uid 1 is the
        // signed-in user afterwards.
        ReviewStateAccesser::reWriteReviewTicket();
        QCOMPARE(UserInfoAccesser::getUserTicket(), "ticket");
        QCOMPARE(UserInfoAccesser::getUserInfo()->uid.toInt(), 1);
    }

    void settingsStartAsTheViewerExpects()
    {
        // Nothing is stored yet, so these are the defaults. The values saved below all differ from
        // them, so a lost one would show after the reload.
        QVERIFY(ApplicationConfig::getNonWifiAlter());
        QVERIFY(!ApplicationConfig::getNonWifiDownload());
        QVERIFY(ApplicationConfig::isFirstUpdateAndStart());
        QCOMPARE(ApplicationConfig::getDownDefine(), 1);
        ApplicationConfig::saveNonWifiAlter(false);
        ApplicationConfig::saveNonWifiDownload(true);
        ApplicationConfig::saveFirstUpdateAndStartStaus("1");
        ApplicationConfig::saveDownDefine("2");
        UserDefaults::reload();
        QVERIFY(!ApplicationConfig::getNonWifiAlter());
        QVERIFY(ApplicationConfig::getNonWifiDownload());
        QVERIFY(!ApplicationConfig::isFirstUpdateAndStart());
        QCOMPARE(ApplicationConfig::getDownDefine(), 2);
        // A switch is stored as text, "0" for off, under a key that begins with the application
        // type.
        QCOMPARE(UserDefaults::value("zoderi.iphone.nonwifi"), "0");
    }

    void theConfigurationIsMappedByTheServicesKeys()
    {
        // The keys of the reply differ from the field names in places: feedback becomes
        // feedBackConfig, adModule becomes adConfig and ipv6 becomes IPv6Config. Each part has one
        // telling value, so a wrong key shows up as an unset field.
        const auto reply = std::dynamic_pointer_cast<ModuleConfig>(ModuleConfig::restObjectMapping().processObject(QJsonDocument::fromJson(R"(
            {"err_code":200,"data":{"interval":5,"models":[{"model":"p2p","version":1}],"p2pDetails":{"proxystatus":1},
            "feedback":{"switcher":1,"maxFeedbackRetryTimes":3},"cdn":{"timeout":9},"userSign":{"isLoginCaptcha":true},
            "netSniffer":{"keyword":"k"},"wpDetail":{"title":"t"},"dlna":{"status":1},"adModule":{"isADCache":1},
            "statistics":{"batch":1},"ipv6":{"vodPlayer":1},
            "AnthologyPolicy":{"completeThreshold":0.9,"applyTypes":[{"rootId":4,"policy":2}]}}})").object()));
        QVERIFY(reply && reply->isValid());
        const auto config = reply->dataRecord();
        QCOMPARE(config->models.count(), 1);
        // The reply has no status for p2pDetails, and a missing switch reads as off.
        QVERIFY(flag(config->p2pDetails->proxystatus) && !flag(config->p2pDetails->status));
        QCOMPARE(integer(config->feedBackConfig->maxFeedbackRetryTimes), 3);
        QCOMPARE(integer(config->cdnConfig->timeout), 9);
        QVERIFY(flag(config->userSignConfig->isLoginCaptcha));
        QCOMPARE(text(config->netSniffer->keyword) + text(config->wpDetail->title), "kt");
        QVERIFY(flag(config->dlnaConfig->status) && flag(config->adConfig->isADCache) && flag(config->statisticsConfig->batch));
        QVERIFY(flag(config->IPv6Config->vodPlayer));
        QCOMPARE(number(config->anthologyPolicy->completeThreshold), 0.9);
        QCOMPARE(integer(config->anthologyPolicy->applyTypes.all().value(0)->rootId), 4);
        // The policy in the reply has no switcher, yet the object is there and its sync reads as
        // 0.
        QCOMPARE(integer(config->anthologyPolicy->switcher->sync), 0);

        // Before a configuration is set there is a default one to read, with the cache switched
        // off.
        QVERIFY(!flag(ApplicationConfig::singleton().moduleConfig()->adConfig->isADCache));
        ApplicationConfig::singleton().setModuleConfig(config);
        QVERIFY(flag(ApplicationConfig::singleton().moduleConfig()->adConfig->isADCache));
    }

    void theConfigurationRequestTellsWhoAsks()
    {
        // Gets the JSON arguments back out of a request, whichever way they were sent.
        const auto args = [](const OperationPtr &operation) {
            QByteArray text = operation->request.body;                     // a form, or the query
            if (text.isEmpty())
                text = QUrlQuery(operation->request.url).queryItemValue("args", QUrl::FullyDecoded).toUtf8();
            // Cuts from the first brace to the last, both included: in args={"a":1} they are at 5
            // and 11, so 7 characters are taken. The text must contain both.
            const qsizetype begin = text.indexOf('{');
            return QJsonDocument::fromJson(text.sliced(begin, text.lastIndexOf('}') + 1 - begin)).object();
        };
        Device::setSystemVersion("10.0");
        QJsonObject told = args(YFConfigData::buildYFStatusOperation());
        // The version is sent as a number with six decimals, so "10.0" becomes "10.000000".
        QCOMPARE(told["osVersion"], "10.000000");
        QCOMPARE(told["ticket"], "");
        QCOMPARE(told["userId"], 0);
        QCOMPARE(told["models"].toArray(), (QJsonArray{QJsonObject{{"model", "p2p"}, {"version", "1"}}}));
        UserInfoAccesser::saveUserTicket("TICKET");
        UserInfoAccesser::saveUserData(user(R"({"uid":7})"));
        // The list gives names and versions in turn. It has a number among its strings, and two
        // models come out of the six entries.
        told = args(buildModuleConfigOperation({"a", "1", 5, "b", "2", "c"}));
        QCOMPARE(told["models"].toArray().size(), 2);
        QCOMPARE(told["ticket"], "TICKET");
        QCOMPARE(told["userId"], 7);
        // A list without a usable pair gives no operation, so callers have to expect null.
        QVERIFY(!buildModuleConfigOperation(QVariantList{{}, "1"}));
    }

    void theOldPeerSwitchIsOnOnceItHasAStatus()
    {
        QVERIFY(!NetConfig::shareInstance().P2PSwitch());
        // The status is 0 on purpose: what turns the switch on is that there is a status, not its
        // value.
        const auto reply = NetConfigOperation::restObjectMapping().processObject(
            QJsonDocument::fromJson(R"({"err_code":200,"data":{"p2pDetails":{"status":0}}})").object());
        NetConfig::loadNetConfig(std::static_pointer_cast<NetConfigOperation>(reply)->dataRecord()->p2pDetails.get());
        QVERIFY(NetConfig::shareInstance().P2PSwitch());
        // Changes the switch in memory only; loading it again brings back what loadNetConfig()
        // stored.
        NetConfig::shareInstance().setP2PSwitch(false);
        NetConfig::shareInstance().loadP2PSwitch();
        QVERIFY(NetConfig::shareInstance().P2PSwitch());
        // No details at all turn the switch off again.
        NetConfig::loadNetConfig(nullptr);
        QVERIFY(!NetConfig::shareInstance().P2PSwitch());
    }

    void passwordsAreEncryptedInChunks_data()
    {
        QTest::addColumn<int>("bits");
        QTest::addColumn<int>("length");
        QTest::addColumn<int>("characters");
        // One block of a 1024 bit key is 128 bytes, and Base64 makes 4 characters of every 3 bytes
        // begun: 43 * 4 = 172.
        QTest::newRow("a password") << 1024 << 8 << 172;
        QTest::newRow("a full chunk") << 1024 << 116 << 172;
        // 116 characters fill a chunk, 12 less than the block, so the 117th needs a second one:
        // 256 bytes, 86 * 4 = 344.
        QTest::newRow("one more") << 1024 << 117 << 344;
        // The chunk grows with the key: 245 is one more than 256 - 12, so two blocks of 256 bytes
        // make 171 * 4 = 684.
        QTest::newRow("a longer key") << 2048 << 245 << 684;
    }
    void passwordsAreEncryptedInChunks()
    {
        QFETCH(int, bits);
        QFETCH(int, length);
        const KeyPair pair(bits);
        const QString password(length, u'p');
        const QString cipher = RSADataAccesser::RSAEncrypotoTheData(password, pair.pem);
        QTEST(int(cipher.size()), "characters");
        QCOMPARE(pair.decrypted(QByteArray::fromBase64(cipher.toLatin1()), bits / 8), password);
    }

    void onlyACertificateIsKeptAndUsed()
    {
        const KeyPair pair(1024);
        QCOMPARE(RSADataAccesser::loadRsaKey(), "");
        QVERIFY(RSADataAccesser::saveReply(pair.pem.toLatin1()));
        // A web page, the right text as a QString instead of bytes, and no reply at all are
        // refused, and the certificate saved before them must stay.
        for (const QVariant &other : {QVariant(QByteArray("<html>")), QVariant(QString(pair.pem)), QVariant()})
            QVERIFY(!RSADataAccesser::saveReply(other));
        QCOMPARE(RSADataAccesser::loadRsaKey(), pair.pem);
        QVERIFY(!RSADataAccesser::getPublicKey(pair.pem).isEmpty());
        QCOMPARE(RSADataAccesser::RSAEncrypotoTheData("", pair.pem), "");
        // The first line with its break takes 28 characters, so position 40 lies in the Base64
        // text. The markers stay whole and just the content is spoiled.
        const QString damaged = QString(pair.pem).replace(40, 20, "AAAAAAAAAAAAAAAAAAAA");
        // Besides no text and a cut end marker, the last case has both markers in the wrong order,
        // where the text between them would have a negative length. Each must give an empty
        // result, never the password unencrypted.
        for (const QString &certificate : {QString(), pair.pem.chopped(10), damaged, QStringLiteral("-----END CERTIFICATE----------BEGIN CERTIFICATE-----")})
            QCOMPARE(RSADataAccesser::RSAEncrypotoTheData("password", certificate), "");
    }
};

QTEST_GUILESS_MAIN(AccountsTest)
#include "t_accounts.moc"
