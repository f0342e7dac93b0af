#pragma once
#include "LogModel/LogSubmitOperation.h"

// Sends feedback to the log collector. Any thread; the answers come on the main thread.
class LogNetworkManager
{
public:
    using Success = LogSubmitOperation::Success;
    using Failure = LogSubmitOperation::Failure;

    explicit LogNetworkManager(const QString &baseUrl) : manager(QUrl(baseUrl)) {}
    void submit(const QVariantMap &fields, const QString &packagedFilePath, Success success, Failure failure);
    void retrySubmit(const LogSubmitOperation::Ptr &operation, Success success, Failure failure);
    void requestWithOperation(const LogSubmitOperation::Ptr &operation);
    static std::shared_ptr<LogSubmit> parseResponseData(const QByteArray &body);       // null unless it is one

    double uploadTimeout = 0;                           // seconds; 30 at least
private:
    HttpManager manager;
};
