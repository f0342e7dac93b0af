/*
 * Runs HTTP operations through queues that limit how many transfers go on at once. An operation
 * waits in line, becomes a transfer, and when that ends its result is stored, waiters are woken
 * and its handlers are called on the main thread. The queue's mutex guards both lists, while the
 * operation's atomic marks settle races between adding, cancelling and ending. Transfers are
 * started and cancelled outside the mutex, because their end takes it again.
 */
#include "platform/HttpJob.h"
#include "platform/RunLoop.h"
#include <QHash>
#include <deque>
#include <mutex>
#include <semaphore>

static qsizetype indexOf(const HttpHeaders &headers, const QByteArray &name)
{
    for (qsizetype i = 0; i < headers.size(); ++i)
        if (headers[i].first.compare(name, Qt::CaseInsensitive) == 0)
            return i;
    return -1;
}

static QByteArray valueOf(const HttpHeaders &headers, const QByteArray &name)
{
    const qsizetype i = indexOf(headers, name);
    return i < 0 ? QByteArray() : headers[i].second;
}

QByteArray HttpRequest::header(const QByteArray &name) const { return valueOf(headers, name); }

void HttpRequest::setHeader(const QByteArray &name, const QByteArray &value)
{
    if (const qsizetype i = indexOf(headers, name); i >= 0)
        headers[i].second = value;
    else
        headers.append({name, value});
}

// Joins onto a value that is there: "a" and then "b" give "a,b".
void HttpRequest::addHeader(const QByteArray &name, const QByteArray &value)
{
    if (const qsizetype i = indexOf(headers, name); i >= 0)
        headers[i].second += ',' + value;
    else
        headers.append({name, value});
}

QByteArray HttpResponse::header(const QByteArray &name) const { return valueOf(headers, name); }
// The type alone isn't enough: the body must also begin with a bracket, blanks aside.
bool HttpResponse::isWebPage() const { return header("Content-Type").startsWith("text/html") && body.trimmed().startsWith('<'); }

// Lives as long as the program, since error() hands out a reference to it.
static const Error cancelledError = cancelledUrlError();

// What has happened to an operation. Each mark is set once and stays.
enum Mark { Claimed = 1, Queued = 2, Cancelled = 4, Ended = 8, CancelledLate = 16 };

using Operation = std::shared_ptr<HttpOperation>;

// The part of a queue that its transfers share. Each holds it through its `ended` callback, so it
// outlasts the HttpQueue until the last of them has ended.
struct HttpQueuePrivate : std::enable_shared_from_this<HttpQueuePrivate>
{
    explicit HttpQueuePrivate(int limit) : limit(limit) {}

    void add(const Operation &operation)
    {
        // An operation runs once, in one queue; adding it again does nothing.
        if (operation->m_state.fetch_or(Claimed) & Claimed)
            return;
        // Must be set before the Queued mark, for cancel() reads it as soon as it sees that mark.
        operation->m_queue = weak_from_this();
        {
            const std::lock_guard guard(mutex);
            waiting.push_back(operation);
        }
        // Who cancels from here on finds the queue; who did before is heard now.
        if (operation->m_state.fetch_or(Queued) & Cancelled)
            cancel(operation);
        startNext();
    }

    void startNext()
    {
        // A transfer that fails as it starts comes back here; the loop below goes on with the next one.
        static thread_local HttpQueuePrivate *starting = nullptr;
        if (starting == this)
            return;
        // The outer value is put back because a transfer failing here may start another queue's on
        // the same thread.
        HttpQueuePrivate *const outer = std::exchange(starting, this);
        while (const std::shared_ptr<HttpJob> transfer = next())
            transfer->start();
        starting = outer;
    }

    std::shared_ptr<HttpJob> next()
    {
        const std::lock_guard guard(mutex);
        // A limit of 0 or less means no limit.
        if (waiting.empty() || (limit > 0 && running.size() >= limit))
            return {};
        const Operation operation = waiting.front();
        waiting.pop_front();
        const auto transfer = std::make_shared<HttpJob>(operation->request);
        transfer->ended = [self = shared_from_this(), operation](HttpResponse response, Error error) {
            {
                // It leaves the list before its result is stored, so a cancel() from now on finds
                // nothing to stop and the place is free for startNext().
                const std::lock_guard guard(self->mutex);
                self->running.remove(operation);
            }
            // Any status outside 200 to 299 is a failure here, but the response is still stored: a
            // 404 keeps its body.
            if (!error && (response.status < 200 || response.status > 299))
                error = {httpStatusErrorDomain, UrlErrorBadServerResponse,
                         QString("Request failed: status %1").arg(response.status), {}};
            finish(operation, std::move(response), std::move(error));
            self->startNext();
        };
        if (operation->uploadProgress)
            transfer->progress = [operation](qint64 sent, qint64 total) {
                // Checked again on the main thread, as the operation may be cancelled or delivered
                // by then, and delivery clears the handler.
                onMainThread([=] {
                    if (operation->uploadProgress && !operation->isCancelled())
                        operation->uploadProgress(sent, total);
                });
            };
        // Listed before the caller starts it, so that its end finds an entry to remove.
        running.insert(operation, transfer);
        return transfer;
    }

    // Whoever takes the operation out of the line finishes it. A running one is only told to stop,
    // and is finished by its `ended` callback, so the result is stored once.
    void cancel(const Operation &operation)
    {
        std::shared_ptr<HttpJob> transfer;
        {
            const std::lock_guard guard(mutex);
            transfer = running.value(operation);
            if (!transfer && !std::erase(waiting, operation))
                return;                                 // it has ended already
        }
        if (transfer)
            transfer->cancel();
        else
            finish(operation, {}, cancelledError);
    }

    void cancelAll()
    {
        std::deque<Operation> unstarted;
        QHash<Operation, std::shared_ptr<HttpJob>> started;
        {
            const std::lock_guard guard(mutex);
            unstarted.swap(waiting);
            // A copy, not a swap: each transfer takes itself out of `running` as it ends.
            started = running;
        }
        for (const Operation &operation : unstarted) {
            operation->m_state |= Cancelled;
            finish(operation, {}, cancelledError);
        }
        for (auto i = started.cbegin(); i != started.cend(); ++i) {
            i.key()->m_state |= Cancelled;
            i.value()->cancel();
        }
    }

    static void wait(const Operation &operation)
    {
        // Other marks wake this too, so it looks again until Ended is among them.
        for (int state; !((state = operation->m_state) & Ended);)
            operation->m_state.wait(state);
    }

    static void finish(const Operation &operation, HttpResponse response, Error error)
    {
        // Result first, mark second: a thread that sees Ended may read both. The handlers follow
        // separately, so a waiter can't count on their having run.
        operation->m_response = std::move(response);
        operation->m_error = std::move(error);
        operation->m_state |= Ended;
        operation->m_state.notify_all();
        onMainThread([operation] { operation->deliver(); });
    }

    const qsizetype limit;
    std::mutex mutex;
    std::deque<Operation> waiting;
    QHash<Operation, std::shared_ptr<HttpJob>> running;
};

HttpOperation::HttpOperation(HttpRequest request) : request(std::move(request)) {}

HttpOperation::~HttpOperation() = default;

void HttpOperation::cancel()
{
    // Before it is queued only the mark is left, and add() acts on it.
    if (m_state.fetch_or(Cancelled) & Queued)
        if (const auto queue = m_queue.lock())
            queue->cancel(shared_from_this());
}

bool HttpOperation::isCancelled() const { return m_state & Cancelled; }

bool HttpOperation::isFinished() const { return m_state & Ended; }

// A cancel that came between the result and its delivery hides that result, even a good one.
const Error &HttpOperation::error() const { return m_state & CancelledLate ? cancelledError : m_error; }

void HttpOperation::deliver()
{
    if (isCancelled())
        m_state |= CancelledLate;                       // a reply was on its way already
    // Taken out before the call, so they run once at most and what they captured is let go, even
    // if it holds this operation.
    const auto succeeded = std::exchange(success, {});
    const auto failed = std::exchange(failure, {});
    uploadProgress = {};
    const auto self = shared_from_this();
    if (!error()) {
        if (succeeded)
            succeeded(self, m_response.body);
    } else if (failed) {
        failed(self, error());
    }
}

HttpQueue::HttpQueue(int maximumConcurrent) : d(std::make_shared<HttpQueuePrivate>(maximumConcurrent)) {}

HttpQueue::~HttpQueue() { d->cancelAll(); }

void HttpQueue::add(const std::shared_ptr<HttpOperation> &operation) { d->add(operation); }

// Also waits for an operation that was added elsewhere before, since it watches the operation's
// own mark.
void HttpQueue::addAndWait(const std::shared_ptr<HttpOperation> &operation)
{
    d->add(operation);
    d->wait(operation);
}

void HttpQueue::cancelAll() { d->cancelAll(); }

int HttpQueue::count() const
{
    const std::lock_guard guard(d->mutex);
    return int(d->waiting.size() + d->running.size());
}

// Goes past all queues and their limits, and doesn't judge the status itself. The callback may
// refer to locals because this function stays until it has been called; a transfer that ends
// within start() has released the semaphore already.
HttpResult sendSynchronously(const HttpRequest &request)
{
    HttpResult result;
    std::binary_semaphore ended{0};
    const auto transfer = std::make_shared<HttpJob>(request);
    transfer->ended = [&](HttpResponse response, Error error) {
        result = {std::move(response), std::move(error)};
        ended.release();
    };
    transfer->start();
    ended.acquire();
    return result;
}
