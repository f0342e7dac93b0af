#include "platform/SecretService.h"
#include "platform/Log.h"
#include "platform/SignalStack.h"
#include <QDBusConnection>
#include <QDBusConnectionInterface>
#include <QDBusReply>
#include <QFileInfo>
#include <QThread>
#include <condition_variable>
#include <mutex>
#include <qt6keychain/keychain.h>

namespace {
constexpr int busPatience = 500;                        // milliseconds
constexpr std::chrono::seconds patience(5);

// Only a bus that runs is asked: looking for one may start one.
bool isOffered()
{
    if (qEnvironmentVariableIsEmpty("DBUS_SESSION_BUS_ADDRESS")
        && !QFileInfo::exists(qEnvironmentVariable("XDG_RUNTIME_DIR") + QStringLiteral("/bus")))
        return false;
    const QDBusConnection bus = QDBusConnection::sessionBus();
    if (!bus.isConnected())
        return false;
    for (const char *list : {"ListNames", "ListActivatableNames"}) {
        const auto ask = QDBusMessage::createMethodCall(
            QStringLiteral("org.freedesktop.DBus"), QStringLiteral("/org/freedesktop/DBus"),
            QStringLiteral("org.freedesktop.DBus"), QString::fromLatin1(list));
        const QDBusReply<QStringList> names = bus.call(ask, QDBus::Block, busPatience);
        if (names.isValid() && (names.value().contains(QStringLiteral("org.freedesktop.secrets"))
                                || names.value().contains(QStringLiteral("org.kde.kwalletd5"))))
            return true;
    }
    return false;
}

struct Asked
{
    std::mutex lock;
    std::condition_variable answered;
    std::optional<SecretService::Outcome> outcome;
    QByteArray secret;
};

// All jobs run on one thread with an event loop of its own, so that a caller may wait on any thread.
QObject *jobThread()
{
    static QObject *const receiver = [] {
        auto *const thread = new QThread;
        auto *const object = new QObject;
        object->moveToThread(thread);
        QObject::connect(thread, &QThread::started, provideSignalStack);
        thread->start();
        return object;
    }();
    return receiver;
}

std::atomic<bool> failed{false};

template<class Job> SecretService::Outcome run(const QString &name, QByteArray &secret)
{
    static const bool offered = isOffered();
    if (!offered || failed)
        return SecretService::Failed;
    const auto asked = std::make_shared<Asked>();
    asked->secret = secret;
    QMetaObject::invokeMethod(jobThread(), [=] {
        auto *const job = new Job(QStringLiteral("zoderi"));
        job->setKey(name);
        if constexpr (std::is_same_v<Job, QKeychain::WritePasswordJob>)
            job->setBinaryData(asked->secret);
        QObject::connect(job, &QKeychain::Job::finished, job, [=] {
            std::lock_guard guard(asked->lock);
            if constexpr (std::is_same_v<Job, QKeychain::ReadPasswordJob>)
                asked->secret = job->binaryData();
            asked->outcome = job->error() == QKeychain::NoError ? SecretService::Done
                : job->error() == QKeychain::EntryNotFound      ? SecretService::Missing
                                                                : SecretService::Failed;
            asked->answered.notify_all();
        });
        job->start();
    }, Qt::QueuedConnection);
    std::unique_lock held(asked->lock);
    if (!asked->answered.wait_for(held, patience, [&] { return asked->outcome.has_value(); })
        || *asked->outcome == SecretService::Failed) {
        failed = true;
        Log::console(QStringLiteral("the desktop's secret service doesn't answer; secrets are kept in a file"));
        return SecretService::Failed;
    }
    secret = asked->secret;
    return *asked->outcome;
}
}

SecretService::Outcome SecretService::read(const QString &name, QByteArray &secret)
{
    return run<QKeychain::ReadPasswordJob>(name, secret);
}

SecretService::Outcome SecretService::write(const QString &name, const QByteArray &secret)
{
    QByteArray written = secret;
    return run<QKeychain::WritePasswordJob>(name, written);
}

SecretService::Outcome SecretService::remove(const QString &name)
{
    QByteArray none;
    return run<QKeychain::DeletePasswordJob>(name, none);
}
