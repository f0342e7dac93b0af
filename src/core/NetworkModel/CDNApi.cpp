/*
 * Asks dispatchers for stream addresses and probes whether addresses and the network work, all
 * with blocking requests. Each dispatch call builds a Dispatch, which sends the request at once
 * and sorts out transport, status and body. One of its expect methods then checks the content,
 * record reports a failure, and the caller gets the reply or the failure's code. The probes read
 * only the start of a film. Timeouts and the network check's settings are shared by all callers,
 * so they are atomic or behind a lock.
 */
#include "NetworkModel/CDNApi.h"
#include "BaseKit/FailureRecord.h"
#include "BaseKit/Value.h"
#include "NetworkModel/CDNErrorCode.h"
#include "platform/Http.h"
#include "platform/Url.h"
#include <QJsonDocument>
#include <QJsonObject>
#include <mutex>

static std::atomic<double> cdnTimeout = 30;
static std::atomic<double> playerTimeout = 45;
static std::mutex snifferLock;
static QVariantMap snifferSettings;

static HttpRequest getting(const QString &url, double timeout)
{
    HttpRequest request;
    request.url = urlFromText(url);
    request.timeout = request.limit = timeout;
    request.maximumBody = HttpRequest::readAtOnce;
    return request;
}

namespace {
// One failure under two codes: recordCode goes into the failure record, errorCode back to the
// caller.
struct DispatchFailure
{
    QString recordCode;
    QString description;
    QString errorCode;
};
const DispatchFailure unreadable{QStringLiteral("200002"), QStringLiteral("json parsing error"), QStringLiteral("202000")};

// One question to a dispatcher: the reply, or why there is none.
struct Dispatch
{
    HttpRequest request;
    QByteArray body;
    QVariantMap reply;
    std::optional<DispatchFailure> failure;

    // The first check that fails decides, from transport to status to body. Status 404 gives
    // 200404 for the record and 201404 for the caller. A JSON array counts as unreadable, as only
    // an object can become the reply.
    Dispatch(const QString &url, double timeout, const QString &emptyBody) : request(getting(url, timeout))
    {
        const HttpResult result = sendSynchronously(request);
        const int status = result.response.status;
        body = result.response.body;
        // Status 0 is a failure even without an error; the caller's code is then 22.0. A timeout
        // gives 203000.
        if (result.error || status == 0)
            failure = {QStringLiteral("200005"), QStringLiteral("Network is unreachable"),
                       CDNErrorCode::getErrorCodeWithStep(2, result.error)};
        else if (status != 200)
            failure = {QStringLiteral("200%1").arg(status), QStringLiteral("HTTP status error"), QStringLiteral("201%1").arg(status)};
        else if (body.isEmpty())
            failure = {QStringLiteral("200004"), emptyBody, QStringLiteral("202000")};
        else if (const QJsonDocument json = QJsonDocument::fromJson(body); json.isObject())
            reply = json.object().toVariantMap();
        else
            failure = unreadable;
    }

    // Needs a non-empty text in info. The status may be missing, but if present it must be the
    // text OK in upper or lower case; a number there is a failure. An earlier failure is kept.
    void expectStream()
    {
        if (failure)
            return;
        const QVariant info = reply.value(QStringLiteral("info"));
        const QVariant status = reply.value(QStringLiteral("status"));
        if (info.typeId() != QMetaType::QString || info.toString().isEmpty())
            failure = unreadable;
        else if (isPresent(status) && (status.typeId() != QMetaType::QString
                                       || status.toString().compare(QLatin1String("OK"), Qt::CaseInsensitive) != 0))
            failure = {QStringLiteral("200003"), QStringLiteral("Status is not OK"), QStringLiteral("204000")};
    }

    // The code is compared as a number, so the text 200.0 passes like 200. Otherwise the reply's
    // own code and message go into the record, while the caller gets 204000.
    void expectEnvelope()
    {
        if (failure)
            return;
        const QVariant code = reply.value(QStringLiteral("err_code"));
        bool numeric = false;
        if (text(code).toDouble(&numeric) != 200 || !numeric)
            failure = {QString::number(int(integer(code))), text(reply.value(QStringLiteral("err_msg"))), QStringLiteral("204000")};
    }

    QString address() const { return request.url.toString(QUrl::FullyEncoded); }

    // Does nothing after a success, so callers needn't check first. A 404 is recorded as 05.200404
    // for a download and as 02.200404 otherwise.
    void record(const QString &videoId, const QString &videoName, bool isDownload) const
    {
        if (failure)
            publishFailureRecord((isDownload ? QStringLiteral("05.") : QStringLiteral("02.")) + failure->recordCode,
                                 QStringLiteral("errorDesc:") + failure->description + QStringLiteral("____url:") + address()
                                     + QStringLiteral("____videoId:") + videoId + QStringLiteral("____videoInfo:") + videoName
                                     + QStringLiteral("____response:") + reportedBody(body));
    }

    // Needs a failure, which is dereferenced without a check; callers look first.
    QVariantMap error() const
    {
        return {{QStringLiteral("errorCode"), failure->errorCode}, {QStringLiteral("url"), address()},
                {QStringLiteral("errorDetail"), failure->description}};
    }
};
}

// Waits up to a fixed 30 seconds, whatever saveCDNTimeout has set. An empty address gives an empty
// text, which is neither a stream nor a code.
QString CDNApi::getUrl(const QString &url, const QString &videoId, const QString &videoName, bool isDownload, bool isOutageKnown)
{
    if (url.isEmpty())
        return {};
    Dispatch dispatch(url, 30, QStringLiteral("json parsing error"));
    dispatch.expectStream();
    // Even in a known outage, a dispatcher's refusal such as 204000 is still recorded.
    if (!isOutageKnown || !dispatch.failure || !isWithoutAnswer(dispatch.failure->errorCode))
        dispatch.record(videoId, videoName, isDownload);
    return dispatch.failure ? dispatch.failure->errorCode : dispatch.reply.value(QStringLiteral("info")).toString();
}

// 202 stands for an empty or unreadable body, 203 and 22 for transport errors. After 201 comes the
// HTTP status, so 201503 is judged by isOutage(503). 204 is left out, because there a dispatcher
// did reply.
bool CDNApi::isWithoutAnswer(const QString &errorCode)
{
    return errorCode.startsWith("202") || errorCode.startsWith("203") || errorCode.startsWith("22")
        || (errorCode.startsWith("201") && isOutage(errorCode.sliced(3).toInt()));
}

QVariantMap CDNApi::getCDNDic(const QString &url, const QString &videoId, const QString &videoName, bool isDownload)
{
    if (url.isEmpty())
        return {};
    Dispatch dispatch(url, cdnTimeout, QStringLiteral("data is null"));
    dispatch.expectStream();
    dispatch.record(videoId, videoName, isDownload);
    return dispatch.failure ? dispatch.error() : dispatch.reply;
}

// A successful reply whose data is no dictionary gives an empty map, just as an empty address
// does.
QVariantMap CDNApi::getCDNUrl(const QString &url, const QString &videoId, const QString &videoName, bool isDownload)
{
    if (url.isEmpty())
        return {};
    Dispatch dispatch(url, cdnTimeout, QStringLiteral("data is null"));
    dispatch.expectEnvelope();
    dispatch.record(videoId, videoName, isDownload);
    return dispatch.failure ? dispatch.error() : dispatch.reply.value(QStringLiteral("data")).toMap();
}

static HttpResponse beginningOf(const QString &url)
{
    HttpRequest request = getting(url, 10);
    // Both ends count, so this asks for 11 bytes.
    request.setHeader("Range", "bytes=0-10");
    request.maximumBody = 64;                           // a server that knows no ranges sends the whole film
    return sendSynchronously(request).response;
}

int CDNApi::statusOf(const QString &url) { return beginningOf(url).status; }

bool CDNApi::isFilm(const QString &url, QString *host)
{
    const HttpResponse beginning = beginningOf(url);
    // Set before the verdict, so the caller learns the host even when the result is false.
    if (host)
        *host = beginning.url.host();
    // 206 answers the range, 200 comes from a server that ignores it. An HTML page is taken for a
    // message, whatever its status.
    return (beginning.status == 200 || beginning.status == 206) && !beginning.header("Content-Type").startsWith("text/html");
}

QString CDNApi::redirectionOf(const QString &url) { return QString::fromLatin1(addressToSend(beginningOf(url).url)); }

// Looser than isFilm: a 403 or 500 still counts as valid.
bool CDNApi::isValidUrl(const QString &url)
{
    const int status = statusOf(url);
    return status != 0 && status != 404;
}

// A port stays with the host. Texts shorter than nine characters give a null text.
QString CDNApi::getCDNIP(const QString &url)
{
    constexpr int scheme = 7;                           // "http://"
    return url.size() < scheme + 2 ? QString() : url.mid(scheme).section(u'/', 0, 0);
}

void CDNApi::saveCDNTimeout(const QVariant &seconds)
{
    // A value out of range isn't moved to the nearest limit: 4 and 61 both give 30.
    const double given = number(seconds);
    cdnTimeout = given >= 5 && given <= 60 ? given : 30;
}

void CDNApi::savePlayerTimeout(const QVariant &seconds)
{
    const double given = number(seconds);
    playerTimeout = given >= 15 ? given : 45;
}

double CDNApi::getPlayerTimeout()
{
    return playerTimeout;
}

void CDNApi::setNetSnifferDic(const QVariantMap &settings)
{
    const std::lock_guard locked(snifferLock);
    snifferSettings = settings;
}

bool CDNApi::isNetConnect()
{
    // Copied under the lock, so that setNetSnifferDic needn't wait for the request below.
    const QVariantMap settings = [] { const std::lock_guard locked(snifferLock); return snifferSettings; }();
    const QString url = text(settings.value(QStringLiteral("url")));
    const QString keyword = text(settings.value(QStringLiteral("keyword")));
    // Switched off or incomplete settings count as connected, without a request.
    if (!flag(settings.value(QStringLiteral("switcher"))) || url.isEmpty() || keyword.isEmpty())
        return true;
    // The keyword isn't empty here, so an empty body means not connected. Upper and lower case
    // matter.
    return QString::fromUtf8(sendSynchronously(getting(url, 2)).response.body).contains(keyword);
}
