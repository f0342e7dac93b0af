/*
 * Runs mosquitto as a child process on a loopback port and publishes to it as a client. port() is
 * what starts it, on first use or after the child has ended; a failed start is remembered and not
 * tried again. port(), setSwitchedOn() and publish() take the lock, and the private methods count
 * on that. m_child is atomic because the waiting thread clears it without the lock.
 */
#include "Broker.h"
#include <QCoreApplication>
#include <QDir>
#include <QStandardPaths>
#include <arpa/inet.h>
#include <csignal>
#include <future>
#include <mosquitto.h>
#include <pwd.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

Broker &Broker::shared()
{
    // Never destroyed: the destructor of a std::thread that is still joinable would call
    // std::terminate at exit.
    static Broker *const broker = new Broker;
    return *broker;
}

// The machine's own, or the one that scripts/build.sh has unpacked.
static QString brokerProgram()
{
    const QString own = QStandardPaths::findExecutable("mosquitto");
    const QString unpacked = QCoreApplication::applicationDirPath() + "/../unpacked/usr/sbin";
    return own.isEmpty() ? QStandardPaths::findExecutable("mosquitto", {"/usr/sbin", unpacked}) : own;
}

// To the broker, port 0 means a Unix socket.
static int freePort()
{
    // sin_port stays 0, so the kernel picks a free port and getsockname() tells which. A result of
    // 0 means failure.
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    const int probe = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    const bool isBound = bind(probe, reinterpret_cast<sockaddr *>(&address), size) == 0
        && getsockname(probe, reinterpret_cast<sockaddr *>(&address), &size) == 0;
    close(probe);
    return isBound ? ntohs(address.sin_port) : 0;
}

bool Broker::configure()
{
    m_program = brokerProgram();
    m_port = freePort();
    m_folder = QDir(m_folder).absolutePath();
    const passwd *user = getpwuid(geteuid());
    // Started as root it would change its user, and so lose the signal that ends it with us.
    const QString configuration = QString("listener %1 127.0.0.1\nallow_anonymous true\npersistence false\nlog_dest none\n"
                                          "set_tcp_nodelay true\nuser %2\n")
                                      .arg(QString::number(m_port), user ? user->pw_name : "root");
    QFile file(m_folder + "/mosquitto.conf");
    return !m_program.isEmpty() && m_port && QDir().mkpath(m_folder) && file.open(QIODevice::WriteOnly)
        && file.write(configuration.toUtf8()) > 0;
}

bool Broker::start()
{
    // Joins the thread of a child that has ended by itself; assigning to a joinable m_parent would
    // terminate the process.
    stop();
    if (!m_port && !configure())
        return false;
    // The child is ended when the thread that made it ends, so that thread waits for it.
    std::promise<void> started;
    std::future<void> isStarted = started.get_future();
    m_parent = std::thread([this, started = std::move(started)]() mutable {
        // Made before the fork: in the child of a threaded process only async-signal-safe calls
        // are allowed, and allocating isn't one.
        const QByteArray program = QFile::encodeName(m_program), file = QFile::encodeName(m_folder + "/mosquitto.conf");
        const pid_t service = getpid(), child = fork();
        if (child == 0) {
            prctl(PR_SET_PDEATHSIG, SIGKILL);
            close_range(3, ~0U, 0);
            // If the service died before prctl() took effect, no signal would come; the changed
            // parent shows it, and the child leaves.
            if (getppid() == service)
                execl(program.constData(), program.constData(), "-c", file.constData(), nullptr);
            _exit(127);
        }
        // A failed fork gives -1, which kill() would take as every process it may signal, so it
        // becomes 0. It is set before the promise, as connectPublisher() gives up when it sees 0.
        m_child = std::max(child, 0);
        started.set_value();
        while (child > 0 && waitpid(child, nullptr, 0) < 0 && errno == EINTR) { }
        m_child = 0;
    });
    isStarted.wait();
    return connectPublisher();
}

bool Broker::connectPublisher()
{
    [[maybe_unused]] static const int once = mosquitto_lib_init();
    m_publisher = mosquitto_new("service", true, nullptr);
    mosquitto_int_option(m_publisher, MOSQ_OPT_TCP_NODELAY, 1);
    // 2000 tries with 10 ms between them wait some 20 seconds; once the child has ended, m_child
    // is 0 and cuts this short.
    for (int tries = 0; m_child && tries < 2000; ++tries) { // until it listens
        if (mosquitto_connect(m_publisher, "127.0.0.1", m_port, 60) == MOSQ_ERR_SUCCESS)
            return mosquitto_loop_start(m_publisher) == MOSQ_ERR_SUCCESS;
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    stop();
    return false;
}

void Broker::stop()
{
    if (mosquitto *publisher = std::exchange(m_publisher, nullptr)) {
        // mosquitto_loop_stop() without force waits for the network thread, which ends only after
        // the disconnect.
        mosquitto_disconnect(publisher);
        mosquitto_loop_stop(publisher, false);
        mosquitto_destroy(publisher);
    }
    if (const pid_t child = m_child)
        kill(child, SIGKILL);
    if (m_parent.joinable())
        m_parent.join();
}

std::optional<int> Broker::port()
{
    const std::lock_guard guard(m_lock);
    if (!m_isSwitchedOn || m_isMissing)
        return {};
    if (!m_child && !start()) {
        m_isMissing = true;
        fprintf(stderr, "sampleservice: mosquitto is missing or doesn't start; bullet comments are polled for\n");
        return {};
    }
    return m_port;
}

void Broker::setSwitchedOn(bool isOn)
{
    const std::lock_guard guard(m_lock);
    m_isSwitchedOn = isOn;
    if (!isOn)
        stop();
}

void Broker::publish(const QString &topic, const QByteArray &payload)
{
    const std::lock_guard guard(m_lock);
    if (m_publisher)
        mosquitto_publish(m_publisher, nullptr, topic.toUtf8().constData(), int(payload.size()), payload.constData(), 0, false);
}
