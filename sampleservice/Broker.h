#pragma once
#include <QString>
#include <atomic>
#include <mutex>
#include <optional>
#include <thread>

struct mosquitto;

// The Mosquitto that pushes bullet comments: a child of the service, started when the first viewer asks for it.
class Broker
{
public:
    static Broker &shared();
    void setFolder(const QString &folder) { m_folder = folder; } // for its configuration; before the first use

    std::optional<int> port(); // none: there is no broker, or it is switched off
    void setSwitchedOn(bool isOn);
    void publish(const QString &topic, const QByteArray &payload); // lost while it doesn't run

private:
    bool configure();
    bool start();
    bool connectPublisher();
    void stop();

    std::mutex m_lock;
    QString m_folder, m_program;
    int m_port = 0;
    bool m_isSwitchedOn = true, m_isMissing = false;
    std::atomic<pid_t> m_child = 0;
    std::thread m_parent;
    mosquitto *m_publisher = nullptr;
};
