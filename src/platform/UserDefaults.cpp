/*
 * Keeps settings in a map in memory and writes them to one archive file in the background. Getting
 * or changing a setting first goes through `Store::read`, which loads the file or, while that
 * fails, has changes recorded for later. A change raises a counter and starts a delayed write
 * unless one is waiting. That write ends in `synchronize`, which compares the counters to see
 * whether there is anything to store.
 */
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
    std::optional<QVariantMap> meanwhile;               // while the file can't be read: what was set, or removed
    quint64 changes = 0, written = 0;
    bool saving = false;                                // a write is on its way
    QObject saver;                                      // its target

    // Needs `lock` held. Once the file has been read, `meanwhile` is empty and this returns at
    // once.
    void read()
    {
        if (path.isEmpty()) {
            path = Folders::library() + QStringLiteral("/UserDefaults.archive");
            values.clear();
            meanwhile.emplace();
            written = changes;
        }
        if (!meanwhile)
            return;
        Archive::Found found;
        const QVariantMap stored = Archive::readOrSetAside(path, &found).toMap();
        // `meanwhile` stays as it is, so the next access tries the file again.
        if (found == Archive::Found::Unreadable)
            return;
        values = stored;
        // Emptied before the replay, so that `set` touches `values` alone. A key recorded with an
        // invalid value is removed from what the file held.
        QVariantMap changed = *std::exchange(meanwhile, std::nullopt);
        for (auto [key, value] : changed.asKeyValueRange())
            set(key, value);
    }
    void set(const QString &key, const QVariant &value)
    {
        if (value.isValid())
            values.insert(key, value);
        else
            values.remove(key);
        if (meanwhile)
            meanwhile->insert(key, value);
    }
};
Store &store()
{
    // Never destroyed, since other threads and the post routine may still use it while the process
    // ends.
    static Store *const one = new Store;
    return *one;
}

bool save()
{
    {
        std::lock_guard guard(store().lock);
        // Cleared before the write, so that a change made during it starts another.
        store().saving = false;
        if (!QFileInfo::exists(store().path.section(QLatin1Char('/'), 0, -2)))
            return true;                                // the whole home is gone
    }
    return UserDefaults::synchronize();
}

void saveAfter(double seconds)
{
    DelayedCalls::after(seconds, &store().saver, "save", [] {
        onGlobalQueue([] {
            if (!save())
                saveAfter(10);
        });
    });
}

void saveAtTheEnd() { qAddPostRoutine([] { save(); }); }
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
        store().set(key, value);
        ++store().changes;
        // Ten changes within a second share one write: the first sets `saving`, the other nine
        // return here.
        if (std::exchange(store().saving, true))
            return;
    }
    saveAfter(1);
}

void UserDefaults::remove(const QString &key) { set(key, {}); }

void UserDefaults::registerDefault(const QString &key, const QVariant &value)
{
    std::lock_guard guard(store().lock);
    store().registered.insert(key, value);
}

bool UserDefaults::synchronize()
{
    // Held until the file is written, so that an older copy can't land on top of a newer one.
    // `lock` is let go during the write, and nobody who reads or sets a value waits for the disk.
    std::lock_guard one(store().writing);
    QVariantMap values;
    QString path;
    quint64 changes = 0;
    {
        std::lock_guard guard(store().lock);
        if (store().changes == store().written || store().path.isEmpty())
            return true;
        store().read();
        // `values` lacks what the unreadable file holds; writing it now would lose those settings.
        if (store().meanwhile)
            return false;
        values = store().values;
        path = store().path;
        changes = store().changes;
    }
    if (!Archive::write(path, values))
        return false;
    std::lock_guard guard(store().lock);
    // The count from when the copy was taken: if a change made 5 into 6 during the write, 5 is
    // noted here and the next call writes again.
    store().written = changes;
    return true;
}

void UserDefaults::reload()
{
    std::lock_guard guard(store().lock);
    // An empty path makes the next `read` start afresh. With the counters equal, changes not yet
    // written are given up; registered defaults stay.
    store().path.clear();
    store().written = store().changes;
}
