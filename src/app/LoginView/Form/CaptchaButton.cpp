#include "LoginView/Form/CaptchaButton.h"
#include "NetworkModel/NetworkConfig.h"
#include "UIHelpper/Pictures/ImageData.h"
#include "platform/RunLoop.h"
#include <QBuffer>
#include <QPointer>

void CaptchaButton::load()
{
    emit outdated();
    isLoading = true;
    m_operation.reset();
    m_queue.cancelAll();
    if (!std::exchange(m_isAskedFor, true))
        onNextTurn(this, [this] { fetch(); });
}

void CaptchaButton::fetch()
{
    m_isAskedFor = false;
    const QString base = NetworkConfig::sharedConfig()->currentBaseUrl();
    HttpRequest request;
    request.url = QUrl(base + (base.endsWith(u'/') ? "" : "/") + "v1/user/captcha");
    request.maximumBody = 1024 * 1024;
    m_operation = std::make_shared<HttpOperation>(request);
    const auto arrived = [self = QPointer(this)](const std::shared_ptr<HttpOperation> &sender, const QByteArray &body) {
        if (self && sender == self->m_operation)
            self->show(body);
    };
    m_operation->success = arrived;
    m_operation->failure = [arrived](const auto &sender, const Error &) { arrived(sender, {}); };
    m_queue.add(m_operation);
}

void CaptchaButton::show(const QByteArray &body)
{
    QBuffer png;
    const QImage image = ImageDownloader::decode(body, {240, 88});
    isFailed = image.isNull() || !image.save(&png, "PNG");
    picture = isFailed ? QString() : "data:image/png;base64," + QString::fromLatin1(png.data().toBase64());
    isLoading = false;
}
