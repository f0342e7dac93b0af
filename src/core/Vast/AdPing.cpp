#include "Vast/AdPing.h"
#include "platform/Http.h"

void sendAdPing(const Url &url, double timeout, std::function<void(int, const Error &)> failed)
{
    HttpRequest request;
    request.url = url;
    request.timeout = timeout;
    request.maximumBody = 1024 * 1024;                  // who counts answers with a dot at most
    const auto operation = std::make_shared<HttpOperation>(request);
    operation->failure = [failed](const std::shared_ptr<HttpOperation> &done, const Error &error) {
        if (done->response().status != 200)
            failed(done->response().status, error);
    };
    operation->success = [ended = operation->failure](const std::shared_ptr<HttpOperation> &done, const QByteArray &) {
        ended(done, {});
    };
    static auto *const queue = new HttpQueue;           // an ad doesn't outlive its player, its pings do
    queue->add(operation);
}
