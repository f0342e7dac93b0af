#pragma once
#include "BarrageLoader/BarrageRecords.h"
#include "NetworkModel/AskAgain.h"
#include "platform/MqttSession.h"
#include "platform/RunLoop.h"
#include "platform/Weak.h"

class BarrageLoader;

class BarrageLoaderDelegate : public Delegate
{
public:
    virtual void didReceiveMessage(BarrageLoader *, const QList<std::shared_ptr<BarrageLiveBody>> & /*bodies*/) {}
    virtual void didWriteMessageSuccess(BarrageLoader *, const BarrageLiveWriteResponse &) {}
    virtual void didWriteMessageFailed(BarrageLoader *, const Error &) {}
};

// Carries the bullet comments of one camera. A token says whether they are pushed or polled for; a push that keeps
// failing falls back to polling, and a poll may order push again. Whatever it has begun ends with it, but for a
// comment on its way. Main thread.
class BarrageLoader : public QObject
{
public:
    using TokenSuccess = std::function<void(const BarrageAuthToken &)>;
    using TokenFailure = std::function<void(const Error &)>;

    explicit BarrageLoader(const QString &videoID);
    ~BarrageLoader() override;
    Weak<BarrageLoaderDelegate> delegate;

    // Starts it. The callbacks hear how the first attempts at a token end.
    void getTokenWithUUID(const QString &uuid, const QString &videoType, TokenSuccess success, TokenFailure failure);
    void writeBarrage(const BarrageLiveWriteData &comment, const Call &failed = {});
    void disconnect();                                  // ends the session and the polls, but not the wait for a token
    void reConnect();

    bool isPushMode() const { return m_isPushMode; }
    const MqttSession *session() const { return m_session.get(); }
    std::shared_ptr<BarrageAuthToken> authToken;
    QString currentTimeKey;
    qint32 intervalTime = 10;                           // seconds until the next poll
    qint32 mqttIntervalTime = 10;                       // and until the next token

private:
    // With `current`, only the latest request of its kind is heard; counting it up calls that one off. Without, each is,
    // also when this has gone.
    template<class Reply>
    void send(const HttpRequest &request, quint64 *current, std::function<void(const std::shared_ptr<Reply> &)> accepted,
              std::function<void(const Error &)> failed);

    void startGetToken();
    void scheduleGetToken();
    void handleGetTokenSuccess(const std::shared_ptr<BarrageAuthToken> &token);
    void handleGetTokenFailed(const Error &error);
    void clearTokenCompletionBlock();

    void directConnectToHost();
    void handleEvent(MqttSession::Event event);
    void newMessage(const QByteArray &payload);

    void goOverToPolling();
    void reStartBarrageOperation();
    void startBarrageOperation();
    void handleReadMessageSuccess(const BarrageLiveReadResponse &read);

    const QString m_videoID;
    QString m_userID, m_videoFlag;
    quint64 m_retryTokenCount = 0, m_retryConnectCount = 0, m_canRetryConnectCount = 0;
    quint64 m_tokenRequest = 0, m_pollRequest = 0;
    bool m_isPushMode = true;
    AskAgain m_again;                                   // after the last attempt at a token
    TokenSuccess m_tokenSuccessCompletionBlock;
    TokenFailure m_tokenFailureCompletionBlock;
    std::unique_ptr<MqttSession> m_session;
};
