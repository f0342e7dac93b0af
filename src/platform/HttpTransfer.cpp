#include "platform/HttpExchange.h"
#include <QCoreApplication>
#include <QThread>
#include <deque>
#include <mutex>
#include <unordered_map>

static constexpr int maximumConnections = 64;           // of one thread
static constexpr int crowd = 16;                        // transfers that a thread takes before the next one helps
static constexpr std::chrono::seconds maximumIdle{20};

using Transfer = std::shared_ptr<HttpTransfer>;

static void endCancelled(const Transfer &transfer)
{
    std::exchange(transfer->ended, {})({}, {urlErrorDomain, UrlErrorCancelled, "cancelled", {}});
}

class TransferThread : public QThread
{
public:
    static TransferThread &leastBusy();
    static void open();
    static void close();

    bool post(const Transfer &transfer);                // to begin it, or to look whether it was cancelled
    std::vector<Transfer> takePosted();
    void wake();
    std::atomic<int> busy{0};

private:
    void run() override;
    static std::vector<TransferThread *> &all();

    static std::atomic<bool> isOpen;                    // while there is an application
    std::mutex m_mutex;
    bool m_isRunning = false;
    QObject *m_loop = nullptr;
    std::vector<Transfer> m_posted;
};

// What lives on a transfer thread: exchanges and the connections they use.
class TransferLoop final : public QObject, public HttpExchange::Host
{
public:
    explicit TransferLoop(TransferThread &thread) : thread(thread) {}

    TransferThread &thread;

    ~TransferLoop() override
    {
        while (!m_exchanges.empty())
            m_exchanges.begin()->second->end({urlErrorDomain, UrlErrorCancelled, "cancelled", {}});
        for (HttpConnection *connection : m_idle)
            delete connection;
    }

    // Begins a transfer or ends one that was cancelled.
    void look(const Transfer &transfer)
    {
        if (!std::exchange(transfer->m_isBegun, true)) {
            auto &exchange = m_exchanges[transfer.get()];
            exchange = std::make_unique<HttpExchange>(this, transfer);
            exchange->begin();
        }
        if (transfer->m_isCancelled)
            if (const auto found = m_exchanges.find(transfer.get()); found != m_exchanges.end())
                found->second->end({urlErrorDomain, UrlErrorCancelled, "cancelled", {}});
    }

private:
    void customEvent(QEvent *) override
    {
        for (const Transfer &transfer : thread.takePosted())
            look(transfer);
        while (!m_waiting.empty() && (m_connections < maximumConnections || !m_idle.empty())) {
            HttpExchange *const next = m_waiting.front();
            m_waiting.pop_front();
            give(next, false);
        }
        tick(100);
    }

    void timerEvent(QTimerEvent *) override
    {
        std::vector<HttpExchange *> overdue;
        for (const auto &[transfer, exchange] : m_exchanges)
            if (exchange->isOverdue())
                overdue.push_back(exchange.get());
        for (HttpExchange *exchange : overdue)
            exchange->end({urlErrorDomain, UrlErrorTimedOut, "The request timed out.", {}});
        const auto now = std::chrono::steady_clock::now();
        while (!m_idle.empty() && now - m_idle.front()->idleSince > maximumIdle)
            discard(m_idle.front());
        tick(!m_exchanges.empty() ? 100 : !m_idle.empty() ? 5000 : 0);
    }

    void tick(int milliseconds)
    {
        if (std::exchange(m_tick, milliseconds) == milliseconds)
            return;
        if (m_timer)
            killTimer(m_timer);
        m_timer = milliseconds ? startTimer(milliseconds) : 0;
    }

    void connect(HttpExchange *exchange, bool anew) override
    {
        if (m_waiting.empty())
            give(exchange, anew);
        else
            m_waiting.push_back(exchange);              // whoever came first is served when a connection is free
    }

    void give(HttpExchange *exchange, bool anew)
    {
        for (size_t i = anew ? 0 : m_idle.size(); i-- > 0;) {
            HttpConnection *const connection = m_idle[i];
            if (connection->server != exchange->server)
                continue;
            if (!exchange->mayRepeat() && !connection->isOpen()) {
                discard(connection);
                continue;
            }
            m_idle.erase(m_idle.begin() + i);
            return exchange->send(connection);
        }
        if (m_connections >= maximumConnections && !m_idle.empty())
            discard(m_idle.front());
        if (m_connections >= maximumConnections)
            return m_waiting.push_back(exchange);
        ++m_connections;
        const auto connection = new HttpConnection(exchange->server, m_watch);
        QObject::connect(connection, &HttpConnection::lostWhileIdle, this, [=, this] { discard(connection); });
        exchange->send(connection);
    }

    void release(HttpConnection *connection) override
    {
        if (connection->isConnected()) {
            connection->idleSince = std::chrono::steady_clock::now();
            m_idle.push_back(connection);
        } else {
            discard(connection);
        }
        if (!m_waiting.empty())
            thread.wake();
    }

    void discard(HttpConnection *connection)
    {
        std::erase(m_idle, connection);
        connection->close();
        connection->deleteLater();
        --m_connections;
    }

    void ended(HttpExchange *exchange) override
    {
        std::erase(m_waiting, exchange);
        m_exchanges.erase(exchange->transfer.get());
        --thread.busy;
    }

    HttpWatch m_watch;
    std::unordered_map<HttpTransfer *, std::unique_ptr<HttpExchange>> m_exchanges;
    std::deque<HttpExchange *> m_waiting;               // for a connection
    std::vector<HttpConnection *> m_idle;               // the longest idle first
    int m_connections = 0;
    int m_timer = 0, m_tick = 0;
};

static thread_local TransferLoop *currentLoop = nullptr;

std::atomic<bool> TransferThread::isOpen{false};

std::vector<TransferThread *> &TransferThread::all()
{
    static auto *const threads = [] {
        auto *const made = new std::vector<TransferThread *>;
        for (int i = std::clamp(idealThreadCount(), 1, 8); i > 0; --i)
            made->push_back(new TransferThread);
        return made;
    }();
    return *threads;
}

TransferThread &TransferThread::leastBusy()
{
    TransferThread *least = all().front();
    for (TransferThread *thread : all()) {
        if (thread->busy < crowd)
            return *thread;
        if (thread->busy < least->busy)
            least = thread;
    }
    return *least;
}

bool TransferThread::post(const Transfer &transfer)
{
    const std::lock_guard guard(m_mutex);
    if (!isOpen)
        return false;
    m_posted.push_back(transfer);
    if (!std::exchange(m_isRunning, true))
        start();
    else if (m_loop && m_posted.size() == 1)
        QCoreApplication::postEvent(m_loop, new QEvent(QEvent::User));
    return true;
}

void TransferThread::wake()
{
    const std::lock_guard guard(m_mutex);
    if (m_loop && m_posted.empty())
        QCoreApplication::postEvent(m_loop, new QEvent(QEvent::User));
}

std::vector<Transfer> TransferThread::takePosted()
{
    const std::lock_guard guard(m_mutex);
    return std::exchange(m_posted, {});
}

void TransferThread::run()
{
    {
        TransferLoop loop(*this);
        {
            const std::lock_guard guard(m_mutex);
            m_loop = &loop;
            QCoreApplication::postEvent(m_loop, new QEvent(QEvent::User));
        }
        currentLoop = &loop;
        exec();
        currentLoop = nullptr;
        const std::lock_guard guard(m_mutex);
        m_loop = nullptr;
    }
    for (const Transfer &transfer : takePosted()) {
        if (!std::exchange(transfer->m_isBegun, true)) {
            endCancelled(transfer);
            --busy;
        }
    }
}

void TransferThread::open()
{
    isOpen = true;
    qAddPostRoutine(close);
}

// The application ends. Whoever still waits for a reply hears that it was cancelled.
void TransferThread::close()
{
    isOpen = false;
    for (TransferThread *thread : all()) {
        bool wasRunning;
        {
            const std::lock_guard guard(thread->m_mutex);
            wasRunning = std::exchange(thread->m_isRunning, false);
        }
        if (wasRunning) {
            thread->quit();
            thread->wait();
        }
    }
}

static void open() { TransferThread::open(); }
Q_COREAPP_STARTUP_FUNCTION(open)

void HttpTransfer::start()
{
    TransferLoop *const here = currentLoop;             // where the queue's last transfer has just left its connection
    TransferThread &thread = here ? here->thread : TransferThread::leastBusy();
    ++thread.busy;
    m_thread = &thread;
    if (here) {
        here->look(shared_from_this());
    } else if (!thread.post(shared_from_this())) {
        --thread.busy;
        endCancelled(shared_from_this());
    }
}

void HttpTransfer::cancel()
{
    m_isCancelled = true;
    if (TransferThread *const thread = m_thread)
        thread->post(shared_from_this());
}

bool HttpTransfer::afterThisTurn(std::function<void()> call)
{
    return currentLoop && QMetaObject::invokeMethod(currentLoop, std::move(call), Qt::QueuedConnection);
}
