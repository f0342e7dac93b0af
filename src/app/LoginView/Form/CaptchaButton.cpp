#include "LoginView/Form/CaptchaButton.h"
#include "NetworkModel/NetworkConfig.h"
#include "UIHelpper/Pictures/ImageData.h"
#include "UIHelpper/Pictures/Images.h"
#include "platform/RunLoop.h"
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
    const QString base = baseUrl.isEmpty() ? NetworkConfig::sharedConfig()->currentBaseUrl() : baseUrl;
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
    picture = dataAddress(ImageDownloader::decode(body, {240, 88}));
    isFailed = get_picture().isEmpty();
    isLoading = false;
}
