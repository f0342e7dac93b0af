#pragma once
#include "NetworkModel/JsonData.h"
#include "platform/Http.h"
#include "platform/Weak.h"

class JsonHttpOperation;
class QImage;

class JsonHttpOperationDelegate : public Delegate
{
public:
    // `object` is the mapped reply, the raw bytes of one that can't be read, or nothing. Main thread.
    virtual void didDownloadedJsonData(const std::shared_ptr<JsonHttpOperation> & /*sender*/, const QVariant & /*object*/,
                                       const Error & /*error*/) {}
};

class BaseOperation : public HttpOperation
{
public:
    using HttpOperation::HttpOperation;
    QString key;                                        // of the reply cache: the whole request URL
};

// One call of the service. With the cache on, its delegate may hear twice: the kept copy, then a reply that differs.
// Cancelling ends in the delegate too, with -999; to hear nothing any more, clear `delegate` first (Ask does).
class JsonHttpOperation : public BaseOperation
{
public:
    JsonHttpOperation(const HttpRequest &request, const RestObjectMapping *mapping, const QString &key, bool enableCache,
                      bool exceptionEnable = true);
    Weak<JsonHttpOperationDelegate> delegate;           // main thread, like all fields once started
    const RestObjectMapping *mapping;
    QString method;
    bool enableCache;
    bool exceptionEnable;                               // publish what failed
    bool useDefaultParams = true;

    void startOperation();
    void reset();
    void listen(std::shared_ptr<JsonHttpOperationDelegate> ears) { delegate = ears.get(); m_ears = std::move(ears); }
    // Hands `target` the kept copy, if there is one, on the main thread; returns when it has got it.
    void checkCache(const Weak<JsonHttpOperationDelegate> &target, const QString &key);
    static bool existCacheForKey(const QString &key);
    static inline void (*ticketRefused)() = nullptr;    // filled by whoever asks whether it still counts

private:
    void downloadFinished(const QByteArray &body);
    void downloadFailed(const Error &error);
    void deliverReply(const RecordPtr &reply);
    void deliverUnread(const QByteArray &body, const Error &parserError);
    void deliver(const QVariant &object, const Error &error = {});
    std::shared_ptr<JsonHttpOperation> self() { return std::static_pointer_cast<JsonHttpOperation>(shared_from_this()); }

    std::shared_ptr<JsonHttpOperationDelegate> m_ears;  // a delegate that nobody else holds: it goes with the last reply
    std::optional<QByteArray> m_copy;                   // the archive of what its delegate has got already
    int m_number = 0;                                   // in the order in which the calls began
};

class ZoderiJsonHttpOperation : public JsonHttpOperation
{
public:
    using JsonHttpOperation::JsonHttpOperation;
    using Ptr = std::shared_ptr<ZoderiJsonHttpOperation>;
    using Fields = std::optional<QVariantMap>;
    QString tag;

    // Unstarted operations. All add the default parameters, which win over the caller's.
    static Ptr buildOperation(const QString &method, const QString &path, const QVariantMap &params,
                              const RestObjectMapping *mapping, bool enableCache = true);
    static Ptr buildOperationWithPostData(const QString &method, const QString &path, const QVariantMap &params,
                                          const Fields &postData, const RestObjectMapping *mapping, bool enableCache);
    static Ptr buildOperationWithImage(const QString &method, const QString &path, const QVariantMap &params,
                                       const QImage &image, const RestObjectMapping *mapping, bool enableCache);
    static Ptr buildOperationWithHeader(const QString &method, const QString &path, const QVariantMap &params,
                                        const QVariantMap &header, const Fields &postData,
                                        const RestObjectMapping *mapping, bool enableCache);
    static Ptr buildOperationWithRequest(const QString &method, const HttpRequest &request,
                                         const RestObjectMapping *mapping, bool enableCache);

    // Requests without the default parameters. GET carries `params` in the query, POST in a form;
    // beside post data, headers or an image they always travel in the query.
    static HttpRequest buildRequest(const QString &method, const QString &path, const QVariantMap &params);
    static HttpRequest buildRequestWithPostData(const QString &method, const QString &path, const QVariantMap &params,
                                                const Fields &postData);
    static HttpRequest buildRequestWithHeaders(const QString &method, const QString &path, const QVariantMap &params,
                                               const QVariantMap &headers, const Fields &postData = {});
    static HttpRequest buildRequestWithImage(const QString &method, const QString &path, const QVariantMap &params,
                                             const QVariantMap &headers, const QImage &image, const QString &imageName);

    static QString buildPath(const QString &path);      // the whole address of a path of the service
    static QVariantMap addDefaultParams(const QVariantMap &params);
    static inline QString (*userTicket)() = nullptr;    // filled by the user store
    static QString getSeqId();                          // new with every call
};
using PhoneJsonHttpOperation = ZoderiJsonHttpOperation;
using OperationPtr = ZoderiJsonHttpOperation::Ptr;
