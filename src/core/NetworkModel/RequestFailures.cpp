#include "NetworkModel/RequestFailures.h"
#include "BaseKit/FailureRecord.h"

Error jsonError(const char *description) { return {QStringLiteral("rivo.json.parse"), 0, QString::fromLatin1(description), {}}; }

void recordStatus(const QUrl &url, int status, const QByteArray &body)
{
    publishFailureRecord(QStringLiteral("01.10%1").arg(status),
                         QStringLiteral("errorDesc:http request failured____url:") + url.toString(QUrl::FullyEncoded)
                             + QStringLiteral("____statusCode:") + QString::number(status) + QStringLiteral("____response:")
                             + reportedBody(body));
}

void recordUnreadable(const QString &url, const QByteArray &body, const QString &parserError)
{
    publishFailureRecord(QStringLiteral("01.100001"),
                         QStringLiteral("url:") + url + QStringLiteral("____response:") + reportedBody(body)
                             + QStringLiteral("____errorMessage:") + parserError + QStringLiteral("____errorDesc:JSON解析错误"));
}

void recordFailedExchange(const QString &url, const Error &error)
{
    if (error.code != 0 && !url.isEmpty() && !error.description.isEmpty())
        publishFailureRecord(QStringLiteral("01.100002"),
                             QStringLiteral("url:") + url + QStringLiteral("____errorMessage:") + error.description + u'@');
}
