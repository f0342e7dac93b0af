#include "platform/UserDefaults.h"
#include "platform/Archive.h"
#include "platform/Folders.h"
#include "platform/Log.h"
#include "platform/RunLoop.h"
#include <QCoreApplication>
#include <QFileInfo>
#include <mutex>

namespace {
struct Store
{
    std::mutex lock;                                    // the fields below
    std::mutex writing;                                 // taken before `lock`
    QString path;                                       // empty until read
    QVariantMap values, registered;
    quint64 changes = 0, written = 0;
    bool saving = false;                                // a write is on its way
    QObject saver;                                      // its target

    void read()
    {
        if (!path.isEmpty())
            return;
        path = Folders::library() + QStringLiteral("/UserDefaults.archive");
        values = Archive::readOrSetAside(path).toMap();
        written = changes;
    }
};
Store &store()
{
    static Store *const one = new Store;
    return *one;
}

void save()
{
    {
        std::lock_guard guard(store().lock);
        store().saving = false;
        if (!QFileInfo::exists(store().path.section(QLatin1Char('/'), 0, -2)))
            return;                                     // the whole home is gone
    }
    UserDefaults::synchronize();
}

void saveAtTheEnd() { qAddPostRoutine(save); }
Q_COREAPP_STARTUP_FUNCTION(saveAtTheEnd)
}

QVariant UserDefaults::value(const QString &key)
{
    std::lock_guard guard(store().lock);
    store().read();
    const auto found = store().values.constFind(key);
    return found != store().values.constEnd() ? *found : store().registered.value(key);
}

void UserDefaults::set(const QString &key, const QVariant &value)
{
    if (!Archive::bytes(value))
        return Log::console(QStringLiteral("the setting %1 is of a type that can't be stored").arg(key));
    {
        std::lock_guard guard(store().lock);
        store().read();
        if (value.isValid())
            store().values.insert(key, value);
        else
            store().values.remove(key);
        ++store().changes;
        if (std::exchange(store().saving, true))
            return;
    }
    DelayedCalls::after(1, &store().saver, "save", [] { onGlobalQueue(save); });
}

void UserDefaults::remove(const QString &key) { set(key, {}); }

void UserDefaults::registerDefault(const QString &key, const QVariant &value)
{
    std::lock_guard guard(store().lock);
    store().registered.insert(key, value);
}

bool UserDefaults::synchronize()
{
    std::lock_guard one(store().writing);
    QVariantMap values;
    QString path;
    quint64 changes = 0;
    {
        std::lock_guard guard(store().lock);
        if (store().changes == store().written || store().path.isEmpty())
            return true;
        values = store().values;
        path = store().path;
        changes = store().changes;
    }
    if (!Archive::write(path, values))
        return false;
    std::lock_guard guard(store().lock);
    store().written = changes;
    return true;
}

void UserDefaults::reload()
{
    std::lock_guard guard(store().lock);
    store().path.clear();
    store().written = store().changes;
}
