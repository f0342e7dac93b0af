/*
 * Keeps bullet comments coming, by a pushed session or by a chain of polls, and sends the viewer's
 * own. getTokenWithUUID has to come first: the token's answer chooses the way, and the replies and
 * failures that follow may change it. m_isPushMode holds the current choice, which lets reConnect
 * resume the right way after a stay in the background. Token requests and polls are numbered, so
 * that an answer overtaken by a newer request or by disconnect is ignored.
 */
#include "BarrageLoader/BarrageLoader.h"
#include "NetworkModel/DictionaryMapping.h"
#include "NetworkModel/JsonOperationManager.h"
#include "NetworkModel/NetworkConfig.h"
#include "NetworkModel/NetworkModel.h"
#include "platform/Bundle.h"
#include "platform/NotificationCenter.h"
#include "platform/RunLoop.h"
#include "platform/Surroundings.h"
#include <QJsonDocument>
#include <QJsonObject>
#include <QPointer>

// `server` is "token" or "service".
static HttpRequest barrageRequest(const QByteArray &method, const QString &server, const QString &path, const QVariantMap &parameters)
{
    static const QVariantMap bases = Bundle::propertyList(QStringLiteral("BarrageConfig"));
    const bool isDevelopment = flag(NetworkConfig::sharedConfig()->developmentEnvironment);
    // Gives keys such as "tokenUrl" or "serviceDevelopmentUrl". The paths begin with a slash, so
    // one at the end of the base is cut off below.
    QString base = bases.value(server + (isDevelopment ? "DevelopmentUrl" : "Url")).toString();
    if (base.endsWith(u'/'))
        base.chop(1);
    return NetworkModel::operationManager().request(method, QUrl(base + path), parameters, HttpManager::Form);
}

static bool isBarrageInBackground() { return Surroundings::phone().state() == Surroundings::Background; }

BarrageLoader::BarrageLoader(const QString &videoID) : m_videoID(videoID)
{
    NotificationCenter::observe(this, didEnterBackgroundNotification, [this](const Notification &) { disconnect(); });
    NotificationCenter::observe(this, willEnterForegroundNotification, [this](const Notification &) { reConnect(); });
    // Only a session needs this push; a poll that fails arranges the next one itself.
    connect(&Surroundings::phone(), &Surroundings::networkChanged, this, [this] {
        if (m_session && Surroundings::phone().network() != Surroundings::NoNetwork)
            reConnect();                                // the session would notice only after a minute that it is cut off
    });
}

BarrageLoader::~BarrageLoader()
{
    // Without a name, for the poll and the token alike: both delayed calls capture the bare this.
    DelayedCalls::cancel(this);
}

template<class Reply>
void BarrageLoader::send(const HttpRequest &request, quint64 *current, std::function<void(const std::shared_ptr<Reply> &)> accepted,
                         std::function<void(const Error &)> failed)
{
    // The counter lies inside this object, so the QPointer must be tested before it is read. If a
    // poll went out as number 4 and disconnect has raised the counter to 5, the answer to 4 is
    // dropped.
    const auto isHeard = [self = QPointer(this), current, number = current ? ++*current : 0] {
        return !current || (self && *current == number);
    };
    const auto operation = std::make_shared<RIVORequestOperation>();
    operation->customURLRequest = request;
    operation->responseType = RIVORequestOperation::Json;
    operation->setReplyClass<Reply>();
    operation->setCompletionBlock(
        [=, call = AskAgain::callBegins()](const auto &, const QVariant &object) {
            // Comes before the test, so that AskAgain hears of an answer even when nobody here
            // wants it any more.
            AskAgain::callAnswered(call);
            if (!isHeard())
                return;
            // There are three outcomes: a reply that doesn't map fails with a mapping error, one
            // with err_code 200 is accepted, and any other fails with the service's own code and
            // text.
            const auto reply = record<Reply>(object);
            if (!reply)
                failed({mappingErrorDomain, MappingWrongType, {}, {}});
            else if (reply->validate())
                accepted(reply);
            else
                failed({urlErrorDomain, integer(reply->err_code), text(reply->err_msg), {}});
        },
        [=](const auto &, const Error &error) {
            if (isHeard())
                failed(error);
        });
    operation->startOperation();
}

// Leaves m_isPushMode and authToken alone, since reConnect decides by them how to go on.
void BarrageLoader::disconnect()
{
    DelayedCalls::cancel(this, "startBarrageOperation");
    ++m_pollRequest;                                    // its cursor isn't taken either, so the next poll loses nothing
    m_session.reset();
}

// Polling resumes after the usual interval, not at once. Push connects with the token it already
// has, and asks for one only if there is none.
void BarrageLoader::reConnect()
{
    m_again.drop();
    if (!m_isPushMode)
        reStartBarrageOperation();
    else if (authToken)
        directConnectToHost();
    else
        startGetToken();
}

// The token

void BarrageLoader::getTokenWithUUID(const QString &uuid, const QString &videoType, TokenSuccess success, TokenFailure failure)
{
    // Kept in members because retries and later reconnections repeat the request with the same
    // values.
    m_userID = uuid;
    m_videoFlag = videoType;
    m_tokenSuccessCompletionBlock = std::move(success);
    m_tokenFailureCompletionBlock = std::move(failure);
    startGetToken();
}

void BarrageLoader::startGetToken()
{
    // An attempt made now replaces the one that is waiting, and its new number silences an earlier
    // one still under way.
    DelayedCalls::cancel(this, "startGetToken");
    send<BarrageAuthToken>(
        barrageRequest("GET", "token", "/provider/v1/token", {{"uuid", m_userID}, {"key", m_videoID}, {"flag", m_videoFlag}}),
        &m_tokenRequest, [this](const auto &token) { handleGetTokenSuccess(token); },
        [this](const Error &error) { handleGetTokenFailed(error); });
}

void BarrageLoader::scheduleGetToken()
{
    DelayedCalls::cancel(this, "startGetToken");
    DelayedCalls::after(mqttIntervalTime, this, "startGetToken", [this] { startGetToken(); });
}

void BarrageLoader::handleGetTokenSuccess(const std::shared_ptr<BarrageAuthToken> &token)
{
    authToken = token;
    m_again.cancel();
    m_canRetryConnectCount = quint64(integer(token->data->tryCount));
    mqttIntervalTime = token->data->secondsBetweenTries();
    // The caller hears of the token before the session or the polls begin.
    if (m_tokenSuccessCompletionBlock)
        m_tokenSuccessCompletionBlock(*token);
    if (integer(token->data->c) == 1) {
        goOverToPolling();
    } else {
        m_isPushMode = true;
        // No session is opened in the background; the token stored above lets reConnect open it on
        // return.
        if (isBarrageInBackground())
            return;
        directConnectToHost();
    }
    clearTokenCompletionBlock();
}

void BarrageLoader::handleGetTokenFailed(const Error &error)
{
    // The first three failures each schedule another attempt, and the fourth is the one reported
    // to the caller.
    if (m_retryTokenCount++ < 3)
        return scheduleGetToken();
    if (m_tokenFailureCompletionBlock)
        m_tokenFailureCompletionBlock(error);
    clearTokenCompletionBlock();
    if (error.code < 0)                                 // no answer
        m_again.leaveWord([this] {
            // With the count at 3, a further failure skips the timed retries and comes straight
            // back to leaving word.
            m_retryTokenCount = 3;                      // one attempt at a time
            startGetToken();
        });
}

void BarrageLoader::clearTokenCompletionBlock()
{
    // The next request for a token has its three retries again.
    m_retryTokenCount = 0;
    m_tokenSuccessCompletionBlock = nullptr;
    m_tokenFailureCompletionBlock = nullptr;
}

// Push

void BarrageLoader::directConnectToHost()
{
    // The old session and any waiting poll must end first, or comments could arrive by two ways.
    disconnect();
    const auto &data = authToken->data;
    m_session = std::make_unique<MqttSession>(text(data->clientId), text(data->account), text(data->password),
                                              quint16(integer(data->ping)), true);
    m_session->handleEvent = [this](MqttSession::Event event) { handleEvent(event); };
    m_session->newMessage = [this](const QByteArray &payload) { newMessage(payload); };
    m_session->connectToHost(text(data->syringe_addr), quint32(integer(data->syringe_port)));
}

void BarrageLoader::handleEvent(MqttSession::Event event)
{
    if (event == MqttSession::ConnectionClosed)
        return;
    if (event == MqttSession::DidConnect)
        return m_session->subscribeToTopic(text(authToken->data->topic), 1);
    // A limit of 0 means to retry without end. With a limit of 2, two failures each lead to a new
    // token, and the third goes over to polling. The retry asks for a token instead of reusing the
    // old one, so the service can change the way or the limit.
    if (m_canRetryConnectCount == 0 || m_retryConnectCount < m_canRetryConnectCount) {
        ++m_retryConnectCount;
        return scheduleGetToken();
    }
    m_retryConnectCount = 0;
    goOverToPolling();
}

void BarrageLoader::newMessage(const QByteArray &payload)
{
    const QJsonObject message = QJsonDocument::fromJson(payload).object();
    // The comment is JSON inside a text, so it is parsed a second time and put back as a map,
    // which the record can then read. A message whose text is missing or holds no object is
    // dropped.
    const QJsonDocument body = QJsonDocument::fromJson(message[u"datas"].toString().toUtf8());
    if (!body.isObject())
        return;
    QVariantMap fields = message.toVariantMap();
    fields[QStringLiteral("datas")] = body.object().toVariantMap();
    const auto read = recordFromDictionary<BarrageLiveRead>(fields);
    if (read && delegate)
        delegate->didReceiveMessage(this, {read->datas.get()});
}

// Polling

void BarrageLoader::goOverToPolling()
{
    // Set before the polls begin, so that a reConnect from now on resumes polling and not push.
    m_isPushMode = false;
    reStartBarrageOperation();
}

void BarrageLoader::reStartBarrageOperation()
{
    disconnect();                                       // there is one chain of polls, and no session beside it
    DelayedCalls::after(intervalTime, this, "startBarrageOperation", [this] { startBarrageOperation(); });
}

void BarrageLoader::startBarrageOperation()
{
    // The flag is null until getTokenWithUUID has been called. In the background the chain of
    // polls simply ends here, and reConnect starts a new one on return.
    if (m_videoFlag.isNull() || isBarrageInBackground())
        return;
    const QVariantMap form{{"videoId", m_videoID}, {"device", "phone"}, {"category", m_videoFlag},
                           {"currentTimeKey", currentTimeKey.isNull() ? QStringLiteral("0") : currentTimeKey}};
    HttpRequest request = barrageRequest("POST", "service", "/barrage/v2/client/liveRead", form);
    request.timeout = 10;
    // A failed poll isn't reported to anyone; the next one follows after the same interval, with
    // the same cursor.
    send<BarrageLiveReadResponseData>(
        request, &m_pollRequest,
        [this](const auto &reply) { handleReadMessageSuccess(*reply->data.get()); }, [this](const Error &) { reStartBarrageOperation(); });
}

void BarrageLoader::handleReadMessageSuccess(const BarrageLiveReadResponse &read)
{
    currentTimeKey = text(read.currentTimeKey);
    // An interval below 2 seconds counts as 10, so 1 gives 10 while 2 stays 2. The upper bound
    // keeps the cast from overflowing.
    intervalTime = integer(read.interval) >= 2 ? qint32(std::min<qint64>(integer(read.interval), INT_MAX)) : 10;
    // On 2 no further poll is arranged, and push begins with a new token after mqttIntervalTime.
    if (integer(read.c) == 2) {
        m_isPushMode = true;
        scheduleGetToken();
    } else {
        reStartBarrageOperation();
    }
    // The delegate hears last, when the next step is already arranged, so a disconnect from within
    // its method still cancels the next poll.
    if (read.datas.count() > 0 && delegate)
        delegate->didReceiveMessage(this, read.datas.all());
}

// Writing

void BarrageLoader::writeBarrage(const BarrageLiveWriteData &comment, const Call &failed)
{
    // Nothing is sent, and only the callback is told, not the delegate.
    if (comment.ticket.isEmpty()) {                     // signed out meanwhile
        if (failed)
            failed();
        return;
    }
    // With the usual patience: the service may take its time to publish it.
    HttpRequest request = barrageRequest("POST", "service", "/barrage/v2/client/liveWrite", dictionaryFromRecord(comment));
    request.setHeader("ticket", comment.ticket.toUtf8());
    // Without a counter the answer is heard even when the loader has gone: the failure callback
    // still runs, while the delegate is reached only through a living loader.
    send<BarrageLiveWriteResponse>(
        request, nullptr,
        [self = QPointer(this)](const auto &reply) { if (self && self->delegate) self->delegate->didWriteMessageSuccess(self, *reply); },
        [=, self = QPointer(this)](const Error &error) {
            if (failed)
                failed();
            if (self && self->delegate)
                self->delegate->didWriteMessageFailed(self, error);
        });
}
