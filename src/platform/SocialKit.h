#pragma once
#include <QDateTime>
#include <QStringList>
#include <functional>
#include <memory>

struct SocialAuthorization                              // what is asked for
{
    QStringList scope;
    QString state;                                      // WeChat
    QString redirectUri;                                // Weibo
    bool opensInstallPage = false;                      // Weibo: when its program is missing
};

struct SocialMessage
{
    enum Destination { Chat = 0, Timeline = 1 };        // WeChat's scenes; the timeline of QQ is QZone, Weibo has only one
    Destination destination = Chat;
    QString text;                                       // Weibo's message around the page
    QString title, description, url;
    QByteArray thumbnail;                               // JPEG
    bool opensInstallPage = false;                      // Weibo: when its program is missing
};

struct SocialAnswer
{
    enum Outcome { Done, Failed, Cancelled };           // an authorisation that is refused has failed
    Outcome outcome = Cancelled;
    QString code;                                       // of an authorisation by WeChat
    QString accessToken, openId;                        // by QQ or Weibo
    QDateTime expiry;
};

class SocialKit;

// What the other program has been asked and hasn't answered yet.
struct SocialRequest
{
    enum Kind { Authorize, Send, Install };
    SocialKit *kit;
    Kind kind;
    SocialAuthorization authorization;
    SocialMessage message;
    std::function<void(const SocialAnswer &)> reply;
    std::function<void()> answered;                     // for whoever shows it
    void answer(SocialAnswer::Outcome outcome);         // only the first counts
};

// The kit of a social platform. Its program is simulated: a person, or a test, answers in its place.
// An answer comes only as the reply to a request. Main thread.
class SocialKit
{
public:
    enum Platform { QQ, WeChat, Weibo };
    static SocialKit &of(Platform platform);
    const Platform platform;
    QString name() const;
    bool isInstalled = true;

    // From SocialKits.plist: "QQAppId", "WeChatLoginAppId", "WeChatShareAppId", "WeiboAppKey", "WeiboRedirectUri".
    static QString setting(const QString &key);
    bool registerApp(const QString &appId);             // false when that is no id of this platform
    QString appId() const { return m_appId; }

    enum Result { SendFailed = -1, Sent = 0, NotInstalled = 1, InvalidMessage = 4, NotRegistered = 6 };
    using Reply = std::function<void(const SocialAnswer &)>;
    // The reply comes later, once, and only after `Sent`.
    Result authorize(const SocialAuthorization &authorization, Reply reply);
    Result send(const SocialMessage &message, Reply reply);
    // Takes back a token of this kit. Later one of the two texts arrives.
    void signOut(const QString &accessToken, const QString &tag,
                 std::function<void(const QString &result, const QString &error)> reply);

    static inline std::function<void(const std::shared_ptr<SocialRequest> &)> showRequest;
    static std::shared_ptr<SocialRequest> pendingRequest();     // a new request cancels the one before

private:
    friend struct SocialRequest;
    explicit SocialKit(Platform platform) : platform(platform) {}
    Result ask(SocialRequest request, bool opensInstallPage);
    QString m_appId;
    QStringList m_tokens;
};
