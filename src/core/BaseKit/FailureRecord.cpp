#include "BaseKit/FailureRecord.h"
#include "BaseKit/Addresses.h"
#include "platform/Bus.h"
#include "platform/Log.h"

// A report never fails towards whoever reports.
static void publish(const char *operation, const QString &topic, const QVariantMap &texts)
{
    try {
        Bus::publish(topic, texts);
    } catch (const std::exception &exception) {
        Log::console(QStringLiteral("%1 exception = %2").arg(QLatin1String(operation), QString::fromUtf8(exception.what())));
    }
}

// A missing text goes out as the empty one.
static QVariant given(const QString &text) { return text.isEmpty() ? QStringLiteral("") : text; }

static QVariantMap failureFields(const QString &code, const QString &detail)
{
    return {{QStringLiteral("error_code"), given(code)}, {QStringLiteral("error_detail"), given(withoutTicket(detail))}};
}

void publishFailureRecord(const QString &errorCode, const QString &errorDetail)
{
    publish(__func__, QStringLiteral("StatisticsModelRecordNotification"), failureFields(errorCode, errorDetail));
}

void publishRecordNotification(const QString &errorCode, const QString &errorDetail, bool useSync)
{
    QVariantMap record = failureFields(errorCode, errorDetail);
    record.insert(QStringLiteral("use_sync"), useSync ? QStringLiteral("1") : QStringLiteral("0"));
    publish(__func__, QStringLiteral("StatisticsModelRecordNotification"), record);
}

void publishInstallNotification(const QString &uuid, const QString &uid, const QString &nickName)
{
    publish(__func__, QStringLiteral("StatisticsModelInstallNotification"),
            {{QStringLiteral("uuid"), given(uuid)}, {QStringLiteral("uid"), given(uid)}, {QStringLiteral("nickname"), given(nickName)}});
}

void publishInstallNotification(const QString &uid, const QString &nickName)
{
    publish(__func__, QStringLiteral("StatisticsModelInstallNotification"),
            {{QStringLiteral("uid"), given(uid)}, {QStringLiteral("nickname"), given(nickName)}});
}
