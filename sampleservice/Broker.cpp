#include "Broker.h"
#include <QCoreApplication>
#include <QDir>
#include <QProcess>
#include <QStandardPaths>
#include <QUuid>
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
    static Broker *const broker = new Broker;
    return *broker;
}

// The machine's own, or the one that scripts/build.sh has unpacked.
static QString brokerProgram(const QString &name)
{
    const QString unpacked = QCoreApplication::applicationDirPath() + "/../unpacked/usr/";
    const QString own = QStandardPaths::findExecutable(name);
    return own.isEmpty() ? QStandardPaths::findExecutable(name, {"/usr/sbin", unpacked + "sbin", unpacked + "bin"}) : own;
}

// To the broker, port 0 means a Unix socket.
static int freePort()
{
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

static bool writePrivately(const QString &path, const QString &content)
{
    QFile file(path);
    return file.open(QIODevice::WriteOnly, QFile::ReadOwner | QFile::WriteOwner) && file.write(content.toUtf8()) > 0;
}

bool Broker::configure()
{
    m_program = brokerProgram("mosquitto");
    m_port = freePort();
    m_viewerPassword = QUuid::createUuid().toString(QUuid::Id128);
    m_servicePassword = QUuid::createUuid().toString(QUuid::Id128);
    m_folder = QDir(m_folder).absolutePath();
    const passwd *user = getpwuid(geteuid());
    // Started as root it would change its user, and so lose the signal that ends it with us.
    const QString configuration = QString("listener %1 127.0.0.1\nallow_anonymous false\npassword_file %2/passwords\n"
                                          "acl_file %2/rights\npersistence false\nlog_dest none\nset_tcp_nodelay true\nuser %3\n")
                                      .arg(QString::number(m_port), m_folder, user ? user->pw_name : "root");
    return !m_program.isEmpty() && m_port && QDir().mkpath(m_folder)
        && writePrivately(m_folder + "/mosquitto.conf", configuration)
        && writePrivately(m_folder + "/rights", "user viewer\ntopic read #\nuser service\ntopic write #\n")
        && writePrivately(m_folder + "/passwords", "viewer:" + m_viewerPassword + "\nservice:" + m_servicePassword + '\n')
        && QProcess::execute(brokerProgram("mosquitto_passwd"), {"-U", m_folder + "/passwords"}) == 0;
}

bool Broker::start()
{
    stop();
    if (!m_port && !configure())
        return false;
    // The child is ended when the thread that made it ends, so that thread waits for it.
    std::promise<void> started;
    std::future<void> isStarted = started.get_future();
    m_parent = std::thread([this, started = std::move(started)]() mutable {
        const QByteArray program = QFile::encodeName(m_program), file = QFile::encodeName(m_folder + "/mosquitto.conf");
        const pid_t service = getpid(), child = fork();
        if (child == 0) {
            prctl(PR_SET_PDEATHSIG, SIGKILL);
            close_range(3, ~0U, 0);
            if (getppid() == service)
                execl(program.constData(), program.constData(), "-c", file.constData(), nullptr);
            _exit(127);
        }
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
    mosquitto_username_pw_set(m_publisher, "service", m_servicePassword.toUtf8().constData());
    mosquitto_int_option(m_publisher, MOSQ_OPT_TCP_NODELAY, 1);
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
        mosquitto_disconnect(publisher);
        mosquitto_loop_stop(publisher, false);
        mosquitto_destroy(publisher);
    }
    if (const pid_t child = m_child)
        kill(child, SIGKILL);
    if (m_parent.joinable())
        m_parent.join();
}

std::optional<Broker::Access> Broker::access()
{
    const std::lock_guard guard(m_lock);
    if (!m_isSwitchedOn || m_isMissing)
        return {};
    if (!m_child && !start()) {
        m_isMissing = true;
        fprintf(stderr, "sampleservice: mosquitto is missing or doesn't start; bullet comments are polled for\n");
        return {};
    }
    return Access{m_port, "viewer", m_viewerPassword};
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
