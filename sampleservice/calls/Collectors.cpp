#include "Calls.h"
#include "Catalogue.h"
#include "Reply.h"
#include <QCryptographicHash>
#include <QDateTime>
#include <QDir>
#include <QSaveFile>
#include <atomic>

// Reports are in the request log; their senders only want to know that they arrived.
Response collected(const Request &request)
{
    static const QByteArray pixel = QByteArray::fromBase64("R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7");
    return request.path.endsWith(".gif") ? text(pixel, "image/gif") : text("ok\n", "text/plain");
}

Response deviceIdentifier(const Request &request)
{
    const QByteArray hash = QCryptographicHash::hash(request["deviceid"].toUtf8(), QCryptographicHash::Md5);
    return json({{"err_code", 200}, {"data", QString::fromLatin1(hash.toHex())}});
}

static QString reportFolder;

void setReportFolder(const QString &path) { reportFolder = path; }

// The fields go beside the zip as JSON.
Response storeLogs(const Request &request)
{
    static std::atomic<int> count = 0;
    if (!QDir().mkpath(reportFolder))
        return refusal(500, "reports can't be stored");
    const QString name =
        QString("%1-%2").arg(QDateTime::currentDateTime().toString("yyyyMMdd-HHmmss-zzz")).arg(++count);
    QJsonObject fields;
    for (auto field = request.parameters.begin(); field != request.parameters.end(); ++field)
        fields[field.key()] = *field;
    const auto write = [&](const QString &suffix, const QByteArray &content) {
        QSaveFile file(reportFolder + '/' + name + suffix);
        return file.open(QIODevice::WriteOnly) && file.write(content) == content.size() && file.flush() && file.commit();
    };
    const bool hasLogs = request.files.contains("appLog");
    if (!write(".json", json(fields).body) || (hasLogs && !write(".zip", request.files["appLog"].second)))
        return refusal(500, "reports can't be stored");
    return success(QJsonObject{{"appLog", hasLogs ? name + ".zip" : ""}});
}

QString signatureOf(const QString &subject, const QString &time)
{
    const QString signature = subject + catalogue("signature")["salt"].toString() + time;
    return QString::fromLatin1(QCryptographicHash::hash(signature.toUtf8(), QCryptographicHash::Md5).toHex());
}
