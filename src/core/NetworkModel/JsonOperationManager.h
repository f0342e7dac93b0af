#pragma once
#include "platform/Http.h"
#include <memory>

class NetworkModel;
class NetworkConfig;

// The HTTP manager of both request paths: base URL, serialiser, the one operation queue,
// and the reply handling of the newer path.
class JsonOperationManager : public HttpManager
{
public:
    explicit JsonOperationManager(const QUrl &baseUrl);
    std::weak_ptr<NetworkModel> model;

    using Success = std::function<void(const std::shared_ptr<HttpOperation> &, const QByteArray &)>;
    using Failure = std::function<void(const std::shared_ptr<HttpOperation> &, const Error &)>;
    // Equips an operation that was built elsewhere.
    void configRequestOperation(HttpOperation &operation, Success success, Failure failure);
};
