#include "NetworkModel/NetworkModel.h"
#include "NetworkModel/NetworkConfig.h"
#include "platform/Bus.h"

const std::shared_ptr<NetworkModel> &NetworkModel::sharedModel()
{
    static const std::shared_ptr<NetworkModel> shared = [] {
        auto model = std::make_shared<NetworkModel>();
        model->loadWithConfig(NetworkConfig::sharedConfig());
        Bus::setQueue(Bus::mainQueue);
        return model;
    }();
    return shared;
}

JsonOperationManager &NetworkModel::operationManager()
{
    return *sharedModel()->manager;
}

void NetworkModel::loadWithConfig(const RecordPtr &given)
{
    const std::shared_ptr<NetworkConfig> held = configFor<NetworkConfig>(given, __func__);
    config = held;
    manager = std::make_shared<JsonOperationManager>(held ? QUrl(held->currentBaseUrl()) : QUrl());
    manager->model = weak_from_this();
    if (held && integer(held->requestSerializer) == HttpManager::Json)
        manager->serializer = HttpManager::Json;
}

void NetworkModel::unload()
{
    config.reset();
    manager.reset();
}

HttpRequest NetworkModel::built(const RIVORequestOperation &operation) const
{
    if (operation.customURLRequest)
        return *operation.customURLRequest;

    QVariantMap parameters = operation.requestParams;
    if (operation.useDefaultParams)
        parameters.insert(defaultParams);
    const QByteArray method = operation.method.toLatin1();
    const Url url = manager->resolved(operation.URLString);
    const auto serializer = operation.requestSerializeType == HttpManager::Json ? HttpManager::Json : manager->serializer;
    HttpRequest request = operation.constructingBodyWithBlock
        ? manager->multipartRequest(method, url, parameters, operation.constructingBodyWithBlock)
        : manager->request(method, url, parameters, serializer);

    if (operation.customHttpBody)
        request.body = *operation.customHttpBody;
    for (auto [name, value] : operation.customRequestHeaders.asKeyValueRange())
        request.setHeader(name.toLatin1(), value.toUtf8());
    if (const auto held = config.lock(); held && number(held->requestTiemout) > 0)
        request.timeout = number(held->requestTiemout);
    if (operation.timeoutInterval > 0)
        request.timeout = operation.timeoutInterval;
    if (operation.useSync)
        request.limit = request.timeout;
    request.maximumBody = HttpRequest::readAtOnce;
    return request;
}

void NetworkModel::requestWithOperation(const RIVORequestOperation::Ptr &operation)
{
    const std::shared_ptr<JsonOperationManager> manager = this->manager;
    if (!operation || !manager)
        return;
    const auto exchange = std::make_shared<HttpOperation>(built(*operation));
    const std::weak_ptr<JsonOperationManager> weakManager = manager;
    manager->configRequestOperation(
        *exchange,
        [operation, weakManager](const std::shared_ptr<HttpOperation> &exchange, const QByteArray &body) {
            const auto manager = weakManager.lock();
            if (!manager)
                return;
            const RecordPtr reply = manager->processResponseObject(exchange, body, operation->classType, operation->responseType,
                                                                   operation->successBlock, operation->failureBlock);
            if (reply && manager->updateCache(operation->method, operation->URLString, operation->requestParams,
                                              operation->enableCache, reply) && operation->successBlock)
                operation->successBlock(exchange, objectOf(reply));
        },
        [operation, weakManager](const std::shared_ptr<HttpOperation> &exchange, const Error &error) {
            if (operation->failureBlock)
                operation->failureBlock(exchange, error);
            if (const auto manager = weakManager.lock())
                manager->processRecordFailure(exchange, error);
        });
    operation->requestOperation = exchange;

    if (operation->enableCache && operation->successBlock)
        if (const RecordPtr kept = manager->fetchLocalCache(operation->method, operation->URLString, operation->requestParams,
                                                            operation->classType))
            operation->successBlock(exchange, objectOf(kept));

    if (operation->useSync)
        manager->queue.addAndWait(exchange);
    else
        manager->queue.add(exchange);
}

void RIVORequestOperation::setCompletionBlock(Success success, Failure failure)
{
    successBlock = std::move(success);
    failureBlock = std::move(failure);
}

void RIVORequestOperation::startOperation()
{
    NetworkModel::sharedModel()->requestWithOperation(shared_from_this());
}

RIVORequestOperation::Ptr RIVORequestOperation::copy() const
{
    const Ptr copied(new RIVORequestOperation(*this));
    copied->requestOperation.reset();
    return copied;
}
