#include "platform/Clock.h"
#include "platform/HttpJob.h"
#include <mutex>

static std::mutex httpObserversLock;
static QList<std::shared_ptr<HttpObserver>> httpObservers;

void addHttpObserver(const std::shared_ptr<HttpObserver> &observer)
{
    const std::lock_guard guard(httpObserversLock);
    if (observer && !httpObservers.contains(observer))
        httpObservers.append(observer);
}

void removeHttpObserver(const std::shared_ptr<HttpObserver> &observer)
{
    const std::lock_guard guard(httpObserversLock);
    httpObservers.removeAll(observer);
}

static QList<std::shared_ptr<HttpObserver>> interestedIn(const HttpRequest &request)
{
    QList<std::shared_ptr<HttpObserver>> found;
    {
        const std::lock_guard guard(httpObserversLock);
        found = httpObservers;
    }
    found.removeIf([&](const auto &observer) { return !observer->wants(request); });
    return found;
}

HttpObservation::HttpObservation(const HttpRequest &request) : request(request), startTime(Clock::now()) {}

void HttpObservation::received(qint64 bytes) const
{
    for (const auto &observer : interestedIn(request))
        observer->received(request, bytes, startTime);
}

void HttpObservation::ended(const Error &error) const
{
    if (error.code == UrlErrorCancelled && error.domain == urlErrorDomain)
        return;                                         // nobody waits for it any more
    for (const auto &observer : interestedIn(request))
        error ? observer->failed(request, error, startTime) : observer->finished(request, startTime);
}
