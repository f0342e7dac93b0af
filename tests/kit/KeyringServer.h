#pragma once
#include <QCoreApplication>
#include <QProcess>
#include <QStandardPaths>
#include <QTemporaryDir>
#include <QTest>
#include <csignal>
#include <sys/prctl.h>
#pragma push_macro("signals")
#undef signals
#define SECRET_WITH_UNSTABLE
#define SECRET_API_SUBJECT_TO_CHANGE
#include <libsecret/secret.h>
#pragma pop_macro("signals")

// A desktop's session of the test's own: a bus, gnome-keyring when it is started, and homes. Nobody is there to
// answer a prompt, which counts as cancelled. ./test unpacks the programs; the user's own keyring is left alone.
class KeyringServer
{
public:
    KeyringServer()
    {
        qputenv("XDG_RUNTIME_DIR", m_folder.path().toUtf8());
        qputenv("DBUS_SESSION_BUS_ADDRESS", "unix:path=" + m_folder.filePath("socket").toUtf8());
        QFile configuration(m_folder.filePath("bus.conf"));
        if (!configuration.open(QIODevice::WriteOnly))
            qFatal("no room for the test's bus");
        configuration.write("<busconfig><type>session</type><listen>" + qgetenv("DBUS_SESSION_BUS_ADDRESS")
                            + "</listen><policy context='default'><allow send_destination='*' eavesdrop='true'/>"
                            "<allow eavesdrop='true'/><allow own='*'/></policy></busconfig>");
        configuration.close();
        start(m_bus, "dbus-daemon", {"--nofork", "--config-file=" + configuration.fileName()});
        if (!QTest::qWaitFor([&] { return QFile::exists(m_folder.filePath("socket")); }, 20000))
            qFatal("no bus: %s", m_bus.readAllStandardError().constData());
    }
    ~KeyringServer()
    {
        kill();
        m_bus.kill();
        m_bus.waitForFinished();
    }

    // A user who has never been here.
    void newHome()
    {
        kill();
        m_home = std::make_unique<QTemporaryDir>();
        qputenv("HOME", m_home->path().toUtf8());
        qputenv("XDG_DATA_HOME", m_home->path().toUtf8());
    }

    enum State { Locked, Open };
    void start(State state)
    {
        start(m_keyring, "gnome-keyring-daemon", QStringList{"--foreground", "--components=secrets"} + QStringList(state == Open, "--unlock"));
        m_keyring.write("password");
        m_keyring.closeWriteChannel();
        const auto isThere = [] {
            GDBusConnection *const bus = g_bus_get_sync(G_BUS_TYPE_SESSION, nullptr, nullptr);
            GVariant *const owner = g_dbus_connection_call_sync(bus, "org.freedesktop.DBus", "/", "org.freedesktop.DBus", "GetNameOwner",
                                                                g_variant_new("(s)", "org.freedesktop.secrets"), nullptr, G_DBUS_CALL_FLAGS_NONE, -1, nullptr, nullptr);
            g_object_unref(bus);
            return owner && (g_variant_unref(owner), true);
        };
        if (!QTest::qWaitFor(isThere, 20000))
            qFatal("no keyring; ./test unpacks it. %s", m_keyring.readAllStandardError().constData());
    }
    void kill()
    {
        m_keyring.kill();
        m_keyring.waitForFinished();
    }

    void pause(bool isPaused) { ::kill(pid_t(m_keyring.processId()), isPaused ? SIGSTOP : SIGCONT); }

    // As another program does that was given the password.
    bool unlock()
    {
        SecretService *const service = secret_service_open_sync(SECRET_TYPE_SERVICE, nullptr, SECRET_SERVICE_OPEN_SESSION, nullptr, nullptr);
        SecretValue *const password = secret_value_new("password", -1, "text/plain");
        GVariant *const answer = g_dbus_connection_call_sync(
            g_dbus_proxy_get_connection(G_DBUS_PROXY(service)), "org.gnome.keyring", "/org/freedesktop/secrets",
            "org.gnome.keyring.InternalUnsupportedGuiltRiddenInterface", "UnlockWithMasterPassword",
            g_variant_new("(o@(oayays))", "/org/freedesktop/secrets/collection/login", secret_service_encode_dbus_secret(service, password)),
            nullptr, G_DBUS_CALL_FLAGS_NONE, -1, nullptr, nullptr);
        secret_value_unref(password);
        g_object_unref(service);
        return answer && (g_variant_unref(answer), true);
    }

private:
    static void start(QProcess &process, const QString &program, const QStringList &arguments)
    {
        const QString unpacked = QStandardPaths::findExecutable(program, {QCoreApplication::applicationDirPath() + "/../unpacked/usr/bin"});
        process.setChildProcessModifier([] { prctl(PR_SET_PDEATHSIG, SIGKILL); });      // also when the test crashes
        process.start(unpacked.isEmpty() ? program : unpacked, arguments);
    }
    QTemporaryDir m_folder;
    std::unique_ptr<QTemporaryDir> m_home;
    QProcess m_bus, m_keyring;
};
