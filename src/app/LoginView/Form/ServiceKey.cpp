#include "LoginView/Form/ServiceKey.h"
#include "ServiceApi/RSADataAccesser.h"

static bool hasUsableKey() { return !ServiceKey::encrypt(QStringLiteral("probe")).isEmpty(); }

QString ServiceKey::encrypt(const QString &password)
{
    return RSADataAccesser::RSAEncrypotoTheData(password, RSADataAccesser::loadRsaKey());
}

void ServiceKey::whenReady(Call ready, std::function<void(Failure)> failed)
{
    if (m_ready)
        return;
    if ((isAreadyRetry || !wantsFreshKey) && hasUsableKey())
        return ready();
    if (std::exchange(isAreadyRetry, true))
        return failed(StillMissing);
    m_ready = std::move(ready);
    m_failed = std::move(failed);
    rsaKeyOperation.start(RsaKeyConn::getData(this));
}

// A certificate is no JSON: it comes with the parser's error.
void ServiceKey::didDownloadedJsonData(const std::shared_ptr<JsonHttpOperation> &sender, const QVariant &object, const Error &)
{
    if (!rsaKeyOperation.accepts(sender))
        return;
    const bool isSaved = RSADataAccesser::saveReply(object);
    const Call ready = std::exchange(m_ready, nullptr);
    const auto failed = std::exchange(m_failed, nullptr);
    if (!ready)
        return;
    if (isSaved && hasUsableKey())
        ready();
    else
        failed(isSaved ? StillMissing : NotFetched);
}
