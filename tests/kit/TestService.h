#pragma once
#include <QJsonObject>
#include <QProcess>
#include <QTcpSocket>
#include <QTemporaryDir>
#include <QUrl>

// A sample service of the test's own on a free port, with fresh state. It ends with the object.
class TestService
{
public:
    explicit TestService(const QStringList &arguments = {});
    ~TestService();
    QUrl url() const { return m_url; }
    QString data() const { return m_data.path(); }      // what the service stores
    void stop();
    void start();                                       // again, on the same port
    void renew();                                       // for the next case: what the last one left on its way is lost
    void set(const QJsonObject &faults);                // POST /_set
    QList<QJsonObject> log(const QString &path = {});   // GET /_log, oldest first; only this path when given
    void clearLog();
    QString signIn(const QString &mobile = "13800000001");      // a ticket of that user
private:
    QStringList m_arguments;
    QTemporaryDir m_data;
    QTcpSocket m_port;                                  // bound, so that nobody else gets it while the service is down
    QProcess m_process;
    QUrl m_url;
};

// A home of the test's own for Documents, Caches and Library; removed with the object. Make it first.
class TestHome
{
public:
    TestHome();
private:
    QTemporaryDir m_folder;
};
