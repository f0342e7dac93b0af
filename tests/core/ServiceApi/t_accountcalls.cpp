/*
 * Sends the account and configuration requests to a TestService and checks the records made from
 * the replies. initTestCase() must come first, as it sets the address and stores the key that
 * passwords are encrypted with. Tickets and user data go through UserInfoAccesser, and because one
 * TestHome serves the whole class, a test has to undo what it leaves there.
 */
#include "Answers.h"
#include "NetworkModel/ZoderiJsonHttpOperationConfig.h"
#include "ServiceApi/Account.h"
#include "ServiceApi/ApplicationConfig.h"
#include "ServiceApi/ModuleConfig.h"
#include "unused/core/NetConfig.h"
#include "ServiceApi/RSADataAccesser.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "TestService.h"
#include "platform/Bundle.h"
#include <QtTest>

// From the request to the record, against the sample service.
class AccountCallsTest : public QObject, Answers
{
    Q_OBJECT
    TestHome home;
    // Declared after home, so it starts later and is destroyed first.
    TestService service;

    // Encrypts with the stored key, so it works only after initTestCase() has saved one. The false
    // asks for a sign-in by password; registerByMobile() passes true with a mobile code.
    std::shared_ptr<UserLoginConn> signIn(const QString &password)
    {
        const QString cipher = RSADataAccesser::RSAEncrypotoTheData(password, RSADataAccesser::loadRsaKey());
        return reply<UserLoginConn>(UserLoginConn::buildOperation({{"username", "zhiyuan"}, {"password", cipher}}, false));
    }
    // Without a record the result is an invalid QVariant, which equals neither true nor false, so
    // a missing answer can't pass for a refused ticket.
    QVariant ticketState()
    {
        const auto state = reply<CheckTicketConn>(CheckTicketConn::checkTicketOperation())->dataRecord();
        return state ? state->ticketState : QVariant();
    }

private slots:
    void initTestCase()
    {
        // The address has to be set before the key is requested below. If this function fails,
        // QtTest runs none of the tests.
        Bundle::setService(service.url());
        ApplicationConfig::configApplicationType("zoderi.iphone");
        QVERIFY(RSADataAccesser::saveReply(answer(RsaKeyConn::getData())));
    }

    void signInAndOut()
    {
        QVERIFY(!signIn("wrong")->isValid());
        const auto login = signIn("zoderi2016");
        QVERIFY(login->isValid());
        // The calls that follow are given no ticket, so it has to be stored before the service can
        // be asked about it.
        UserInfoAccesser::saveUserTicket(text(login->dataRecord()->ticket));
        UserInfoAccesser::saveUserData(login->dataRecord());
        QCOMPARE(ticketState(), QVariant(true));
        QVERIFY(reply<UserInfoEditConn>(UserInfoEditConn::buildOperation({{"nickname", "远山"}}))->isValid());
        // Asks again instead of trusting the reply to the edit, so the new nickname must have
        // reached the service.
        const auto user = reply<UserInfoConn>(UserInfoConn::buildUserInfoOperation())->dataRecord();
        QCOMPARE(text(user->nickname), "远山");
        QVERIFY(!text(user->vipInfo->vipDescUrl).isEmpty());
        QCOMPARE(integer(reply<UserLogoutConn>(UserLogoutConn::buildOperation())->err_code), 200);
        // The ticket is still stored here; it is the service that no longer accepts it.
        QCOMPARE(ticketState(), QVariant(false));
        // Signing out at the service does not clear the stored ticket, and the next tests should
        // start without one.
        UserInfoAccesser::saveUserTicket({});
    }

    void registerByMobile()
    {
        const QString mobile = "13912345678";
        QCOMPARE(integer(reply<UserRegistrationConn>(UserRegistrationConn::getMobileCodeOperation({{"mobile", mobile}, {"type", "reg"}}))->err_code), 200);
        // The reply to the right code carries a content value, which the registration below hands
        // back as proof that the mobile was verified.
        const auto proof = reply<UserVerifysmsConn>(UserVerifysmsConn::getVerifysmsOperation({{"mobile", mobile}, {"code", "246810"}}));
        QVERIFY(proof->isValid());
        // Six characters outside ASCII, so the password has more bytes than characters when it is
        // encrypted.
        const QString cipher = RSADataAccesser::RSAEncrypotoTheData("密码密码密码", RSADataAccesser::loadRsaKey());
        QVERIFY(reply<UserRegistrationConn>(UserRegistrationConn::buildOperation({{"mobile", mobile}, {"password", cipher}, {"content", proof->dataRecord()->content}}))->isValid());
        QVERIFY(reply<UserLoginConn>(UserLoginConn::buildOperation({{"mobile", mobile}, {"code", "246810"}}, true))->isValid());
        QVERIFY(reply<WxConn>(WxConn::buildOperation({{"code", "granted"}}))->isValid());
    }

    void whatTheShellAsksFor()
    {
        const auto config = reply<ModuleConfig>(YFConfigData::buildYFStatusOperation());
        QVERIFY(config->isValid() && config->dataRecord()->anthologyPolicy);
        QVERIFY(reply<UserCheckUpdateConn>(UserCheckUpdateConn::buildOperation())->dataRecord());
        QVERIFY(reply<NetConfigOperation>(NetConfigOperation::GetNetConfig())->dataRecord()->p2pDetails);
        QVERIFY(reply<PerfectUserInfoOperation>(PerfectUserInfoOperation::buildOperationWithParams({{"playerId", "4"}}))->isValid());
        QCOMPARE(integer(reply<UserFeedbackConn>(UserFeedbackConn::buildSubmitFeedbackOperation({{"content", "好"}}))->err_code), 200);

        // A reference to the shared setting, so each assignment below changes it for the whole
        // process. It is put back to true after the loop.
        bool &production = ZoderiJsonHttpOperationConfig::singleton().isProductEnvironment;
        for (const bool product : {true, false}) {
            production = product;
            // Built anew in each pass, after the switch is set, because the path is already part
            // of the finished request: it contains "test" only outside production.
            const OperationPtr ticket = UserCheckUpdateConn::buildGetReviewTicketOperation();
            QCOMPARE(ticket->request.url.path().contains("test"), !product);
            QVERIFY(record<UserInfoData>(reply<UserCheckUpdateConn>(ticket)->data));
        }
        production = true;
    }
};

QTEST_GUILESS_MAIN(AccountCallsTest)
#include "t_accountcalls.moc"
