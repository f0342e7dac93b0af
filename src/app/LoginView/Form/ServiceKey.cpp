#include "LoginView/Form/ServiceKey.h"

QString ServiceKey::encrypt(const QString &password)
{
    return RSADataAccesser::RSAEncrypotoTheData(password, RSADataAccesser::loadRsaKey());
}

void ServiceKey::whenReady(Call ready, Call failed)
{
    if (std::exchange(m_isFetching, true))
        return;
    // A certificate is no JSON: it comes as a reply that can't be read.
    const auto answered = [=, this](const QByteArray &certificate) {
        m_isFetching = false;
        RSADataAccesser::saveReply(certificate);
        encrypt(QStringLiteral("probe")).isEmpty() ? failed() : ready();
    };
    rsaKeyOperation.ask(RsaKeyConn::getData(), [=](const auto &) { answered({}); }, [=](const NoAnswer &why) { answered(why.body); });
}
