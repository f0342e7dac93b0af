#include "LoginView/Form/ServiceKey.h"

static bool hasUsableKey() { return !ServiceKey::encrypt(QStringLiteral("probe")).isEmpty(); }

QString ServiceKey::encrypt(const QString &password)
{
    return RSADataAccesser::RSAEncrypotoTheData(password, RSADataAccesser::loadRsaKey());
}

void ServiceKey::whenReady(Call ready, std::function<void(Failure)> failed)
{
    if (m_isFetching)
        return;
    if ((isAreadyRetry || !wantsFreshKey) && hasUsableKey())
        return ready();
    if (std::exchange(isAreadyRetry, true))
        return failed(StillMissing);
    m_isFetching = true;
    // A certificate is no JSON: it comes as a reply that can't be read.
    const auto answered = [=, this](const QByteArray &certificate) {
        m_isFetching = false;
        const bool isSaved = RSADataAccesser::saveReply(certificate);
        if (isSaved && hasUsableKey())
            ready();
        else
            failed(isSaved ? StillMissing : NotFetched);
    };
    rsaKeyOperation.ask(RsaKeyConn::getData(nullptr), [=](const auto &) { answered({}); }, [=](const NoAnswer &why) { answered(why.body); });
}
