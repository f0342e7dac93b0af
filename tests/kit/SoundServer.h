#pragma once
#include <QCoreApplication>
#include <QDir>
#include <QProcess>
#include <QTemporaryDir>
#include <QTest>
#include <QtEndian>
#include <csignal>
#include <sys/prctl.h>

// A sound server of the test's own, whose loudspeaker only the test hears. From now on this process plays there, and so
// do those that it starts. ./test and ./bench unpack the program; the user's own server is left alone.
class SoundServer
{
public:
    SoundServer()
    {
        const QDir programs(QCoreApplication::applicationDirPath() + "/../unpacked/usr");
        QString libraries, modules;
        for (const QFileInfo &folder : QDir(programs.filePath("lib")).entryInfoList(QDir::Dirs | QDir::NoDotAndDotDot)) {
            if (folder.fileName().startsWith("pulse-"))
                modules = folder.filePath() + "/modules";
            libraries += QString("%1/pulseaudio:%1/modules:").arg(folder.filePath());
        }
        const QString socket = m_folder.filePath("socket");
        qputenv("PULSE_SERVER", "unix:" + socket.toUtf8());
        QProcessEnvironment environment;
        environment.insert("HOME", m_folder.path());
        environment.insert("XDG_RUNTIME_DIR", m_folder.path());
        environment.insert("DBUS_SESSION_BUS_ADDRESS", "disabled:");
        environment.insert("LD_LIBRARY_PATH", libraries.chopped(libraries.isEmpty() ? 0 : 1));
        m_server.setProcessEnvironment(environment);
        start(m_server, programs.filePath("bin/pulseaudio"),
              {"-n", "--daemonize=no", "--exit-idle-time=-1", "--use-pid-file=no", "--realtime=no", "--high-priority=no",
               "--disable-shm", "--dl-search-path=" + modules,
               "-L", "module-null-sink sink_name=speaker norewinds=1",
               "-L", "module-native-protocol-unix auth-anonymous=1 socket=" + socket});
        if (!QTest::qWaitFor([&] { return QFile::exists(socket) || m_server.state() == QProcess::NotRunning; }, 20000)
            || !QFile::exists(socket))
            qFatal("no sound server; ./test unpacks it. %s", m_server.readAllStandardError().constData());
        start(m_ear, "parec", {"--device=speaker.monitor", "--format=s16ne", "--channels=1", "--rate=8000", "--latency-msec=20"});
        if (!m_ear.waitForReadyRead(20000))
            qFatal("parec hears nothing. %s", m_ear.readAllStandardError().constData());
    }
    ~SoundServer()
    {
        for (QProcess *process : {&m_ear, &m_server}) {
            process->kill();
            process->waitForFinished();
        }
    }

    // The loudest moment of the time to come, 0 to 1. Events are handled meanwhile.
    double loudness(double seconds)
    {
        QCoreApplication::processEvents();
        m_ear.read(m_ear.bytesAvailable() / 2 * 2);
        const qint64 size = qint64(seconds * 8000) * 2;
        if (!QTest::qWaitFor([&] { return m_ear.bytesAvailable() >= size; }, 20000 + int(seconds * 1000)))
            qFatal("the sound server stands still");
        const QByteArray heard = m_ear.read(size);
        int peak = 0;
        for (qint64 at = 0; at < size; at += 2)
            peak = std::max(peak, std::abs(int(qFromUnaligned<qint16>(heard.constData() + at))));
        return peak / 32768.;
    }
    // Both wait for it. The sample films have a note every half second.
    bool sounds() { return QTest::qWaitFor([&] { return loudness(0.1) > 0.005; }, 20000); }
    bool fallsSilent() { return QTest::qWaitFor([&] { return loudness(0.6) == 0; }, 10000); }

private:
    static void start(QProcess &process, const QString &program, const QStringList &arguments)
    {
        process.setChildProcessModifier([] { prctl(PR_SET_PDEATHSIG, SIGKILL); });      // also when the test crashes
        process.start(program, arguments);
    }
    QTemporaryDir m_folder;
    QProcess m_server, m_ear;
};
