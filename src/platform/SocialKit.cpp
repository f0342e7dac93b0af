#include "platform/SocialKit.h"
#include "platform/Bundle.h"
#include "platform/RunLoop.h"
#include <QRegularExpression>
#include <QUuid>

static std::shared_ptr<SocialRequest> openSocialRequest;

SocialKit &SocialKit::of(Platform platform)
{
    static SocialKit kits[] = {SocialKit(QQ), SocialKit(WeChat), SocialKit(Weibo)};
    return kits[platform];
}

QString SocialKit::name() const { return QStringList{"QQ", "微信", "微博"}[platform]; }

QString SocialKit::setting(const QString &key) { return Bundle::propertyList("SocialKits").value(key).toString(); }

bool SocialKit::registerApp(const QString &appId)
{
    static const QStringList forms{"[0-9]{9}", "wx[0-9a-f]{16}", "[0-9]+"};
    const bool isValid = QRegularExpression(QRegularExpression::anchoredPattern(forms[platform])).match(appId).hasMatch();
    m_appId = isValid ? appId : QString();
    return isValid;
}

SocialKit::Result SocialKit::authorize(const SocialAuthorization &authorization, Reply reply)
{
    return ask({this, SocialRequest::Authorize, authorization, {}, std::move(reply), {}}, authorization.opensInstallPage);
}

SocialKit::Result SocialKit::send(const SocialMessage &message, Reply reply)
{
    if (platform == QQ && isInstalled && message.url.isEmpty())
        return InvalidMessage;
    return ask({this, SocialRequest::Send, {}, message, std::move(reply), {}}, message.opensInstallPage);
}

SocialKit::Result SocialKit::ask(SocialRequest request, bool opensInstallPage)
{
    if (!isInstalled && !opensInstallPage)
        return NotInstalled;
    if (m_appId.isEmpty())
        return NotRegistered;
    if (!isInstalled) {
        request.kind = SocialRequest::Install;
        request.reply = nullptr;
    }
    if (const auto before = openSocialRequest)
        before->answer(SocialAnswer::Cancelled);
    openSocialRequest = std::make_shared<SocialRequest>(std::move(request));
    if (showRequest)
        showRequest(openSocialRequest);
    return isInstalled ? Sent : NotInstalled;
}

void SocialKit::signOut(const QString &accessToken, const QString &tag,
                        std::function<void(const QString &, const QString &)> reply)
{
    const bool isKnown = m_tokens.removeOne(accessToken);
    onMainThread([=] {
        if (isKnown)
            reply(QStringLiteral(R"({"result":"true","tag":"%1"})").arg(tag), {});
        else
            reply({}, "授权不存在或已失效");
    });
}

std::shared_ptr<SocialRequest> SocialKit::pendingRequest() { return openSocialRequest; }

void SocialRequest::answer(SocialAnswer::Outcome outcome)
{
    if (openSocialRequest.get() != this)
        return;
    const auto alive = std::exchange(openSocialRequest, nullptr);
    SocialAnswer answer;
    answer.outcome = outcome;
    if (outcome == SocialAnswer::Done && kind == Install)
        kit->isInstalled = true;
    if (outcome == SocialAnswer::Done && kind == Authorize) {
        const QString secret = QUuid::createUuid().toString(QUuid::Id128);
        if (kit->platform == SocialKit::WeChat) {
            answer.code = secret;
        } else {
            answer.accessToken = secret;
            answer.openId = QString::number(5000000001 + kit->platform);
            answer.expiry = QDateTime::currentDateTimeUtc().addDays(90);
            kit->m_tokens << secret;
        }
    }
    if (const auto shown = std::exchange(answered, nullptr))
        shown();
    if (const auto asker = std::exchange(reply, nullptr))
        asker(answer);
}
