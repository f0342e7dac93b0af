#include "platform/HttpJob.h"

struct HttpStreamPrivate
{
    std::shared_ptr<HttpJob> job;
    std::atomic<bool> isEnded{false};
};

HttpStream::HttpStream(HttpRequest request, Sink sink) : d(std::make_shared<HttpStreamPrivate>())
{
    d->job = std::make_shared<HttpJob>(std::move(request));
    d->job->head = std::move(sink.head);
    d->job->bytes = std::move(sink.bytes);
    d->job->hasRoom = std::move(sink.hasRoom);
    d->job->ended = [d = d, ended = std::move(sink.ended)](HttpResponse, Error error) {
        ended(error);
        d->isEnded = true;
        d->isEnded.notify_all();
    };
    d->job->start();
}

HttpStream::~HttpStream()
{
    cancel();
    d->isEnded.wait(false);
}

void HttpStream::cancel() { d->job->cancel(); }

void HttpStream::resume() { d->job->resume(); }
