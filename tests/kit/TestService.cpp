#include "TestService.h"
#include "platform/Folders.h"
#include "platform/Http.h"
#include "platform/Keychain.h"
#include "platform/UserDefaults.h"
#include <QCoreApplication>
#include <QJsonDocument>
#include <csignal>
#include <sys/prctl.h>

TestService::TestService(const QStringList &arguments) : m_arguments(arguments)
{
    m_port.bind(QHostAddress::LocalHost, 0, QAbstractSocket::ReuseAddressHint);
    start();
}

TestService::~TestService() { stop(); }

void TestService::start()
{
    m_process.setChildProcessModifier([] { prctl(PR_SET_PDEATHSIG, SIGTERM); });    // also when the test crashes
    m_process.setProcessChannelMode(QProcess::ForwardedErrorChannel);
    m_process.start(QCoreApplication::applicationDirPath() + "/sampleservice",
                    QStringList{"--port", QString::number(m_port.localPort()), "--data", m_data.path(),
                                "--media", QCoreApplication::applicationDirPath() + "/../media"} + m_arguments);
    while (m_process.canReadLine() || m_process.waitForReadyRead(20000)) {
        const QString line = QString::fromUtf8(m_process.readLine()).trimmed();
        if (const qsizetype at = line.indexOf("http://"); at >= 0) {
            m_url = QUrl(line.mid(at));
            return;
        }
    }
    qFatal("the sample service did not start");
}

void TestService::stop()
{
    m_process.terminate();
    if (!m_process.waitForFinished(5000))
        m_process.kill(), m_process.waitForFinished();
}

void TestService::renew()
{
    stop();
    start();
}

static QByteArray exchanged(const QByteArray &method, const QUrl &url, const QByteArray &body = {})
{
    HttpRequest request;
    request.method = method;
    request.url = url;
    request.body = body;
    request.setHeader("Content-Type", "application/json");
    const HttpResult result = sendSynchronously(request);
    if (result.response.status != 200)
        qFatal("%s answered %d", qPrintable(url.toString()), result.response.status);
    return result.response.body;
}

void TestService::set(const QJsonObject &faults)
{
    exchanged("POST", m_url.resolved(QUrl("/_set")), QJsonDocument(faults).toJson());
}

QList<QJsonObject> TestService::log(const QString &path)
{
    QList<QJsonObject> found;
    for (const QByteArray &line : exchanged("GET", m_url.resolved(QUrl("/_log"))).split('\n')) {
        const QJsonObject entry = QJsonDocument::fromJson(line).object();
        if (!entry.isEmpty() && (path.isEmpty() || entry["path"] == path))
            found << entry;
    }
    return found;
}

void TestService::clearLog() { exchanged("DELETE", m_url.resolved(QUrl("/_log"))); }

QString TestService::signIn(const QString &mobile)
{
    const QByteArray reply = exchanged("GET", m_url.resolved(QUrl("/v1/user/mobileCodeLogin?code=246810&mobile=" + mobile)));
    return QJsonDocument::fromJson(reply)["data"]["ticket"].toString();
}

TestHome::TestHome()
{
    Folders::setHome(m_folder.path());
    UserDefaults::reload();
    Keychain::reload();
}
