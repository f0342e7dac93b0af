#pragma once
#include "ServiceApi/PlayHistory.h"
#include <mutex>

constexpr qsizetype mostLocalRecords = 1000;            // in each file

QString localStorePath(const char *file);               // in Documents
// What a store's file there holds; nothing when there is none. A damaged one is kept aside and reported;
// over one that can't be read the store saves nothing in this run.
QVariant readLocalStore(const QString &path, Archive::Found *found = nullptr);

// Records of this device, one a key. Memory is the working copy; `save` writes it.
template<class R>
class LocalRecords
{
public:
    using Record = std::shared_ptr<R>;
    enum Order { OldestFirst, NewestFirst };

    explicit LocalRecords(const char *file, Order order = OldestFirst) : m_filePath(localStorePath(file)), m_order(order)
    {
        m_records = records<R>(readLocalStore(m_filePath, &m_found));
    }

    int count() const
    {
        const std::lock_guard guard(m_lock);
        return int(m_records.size());
    }
    Record objectAtIndex(int index) const
    {
        const std::lock_guard guard(m_lock);
        return m_records.value(index);
    }
    Record objectAtKey(const QString &key) const
    {
        const std::lock_guard guard(m_lock);
        return m_records.value(indexOf(key));
    }
    // From `start` up to and not including `end`, as far as there are any.
    QList<Record> getObjectsByStartPos(qint64 start, qint64 end) const
    {
        const std::lock_guard guard(m_lock);
        return start < 0 || end <= start ? QList<Record>() : m_records.mid(start, end - start);
    }
    template<class Kind>
    QList<std::shared_ptr<Kind>> getDataWithType() const
    {
        const std::lock_guard guard(m_lock);
        QList<std::shared_ptr<Kind>> found;
        for (const Record &record : m_records)
            if (auto kind = std::dynamic_pointer_cast<Kind>(record))
                found << kind;
        return found;
    }
    QByteArray toJsonData() const
    {
        const std::lock_guard guard(m_lock);
        return recordsAsJson(m_records);
    }

    void removeAtIndex(int index)
    {
        const std::lock_guard guard(m_lock);
        if (index >= 0 && index < m_records.size())
            m_records.removeAt(index);
    }
    void removeObject(const Record &record) { if (record) removeObjectForKey(record->key()); }
    void removeObjectForKey(const QString &key)
    {
        const std::lock_guard guard(m_lock);
        m_records.removeIf([&](const Record &record) { return record->key() == key; });
    }
    void clear()
    {
        const std::lock_guard guard(m_lock);
        m_records.clear();
    }
    bool save()                                         // the newest; the others go from memory, too
    {
        const std::lock_guard guard(m_lock);
        const qsizetype kept = std::min(mostLocalRecords, m_records.size());
        m_records = m_order == OldestFirst ? m_records.last(kept) : m_records.first(kept);
        QVariantList objects;
        for (const Record &record : m_records)
            objects << objectOf(record);
        return Archive::write(m_filePath, objects);
    }
    template<class Change>
    bool saveChange(const Change &change)               // all of it or, as on a full disk, nothing
    {
        const QList<Record> before = getDataWithType<R>();
        change();
        if (save())
            return true;
        const std::lock_guard guard(m_lock);
        m_records = before;
        return false;
    }

protected:
    Archive::Found found() const { return m_found; }    // when it was made
    bool contains(const QString &key) const
    {
        const std::lock_guard guard(m_lock);
        return indexOf(key) >= 0;
    }
    enum Known { Stays, IsReplaced };
    void add(const Record &record, Known known)
    {
        const std::lock_guard guard(m_lock);
        const qsizetype index = indexOf(record->key());
        if (index >= 0 && known == Stays)
            return;
        if (index >= 0)
            m_records.removeAt(index);
        m_records.insert(m_order == OldestFirst ? m_records.size() : 0, record);
    }
    void addAsOldest(const Record &record)              // of a key that is new
    {
        const std::lock_guard guard(m_lock);
        m_records.insert(m_order == OldestFirst ? 0 : m_records.size(), record);
    }
    bool replace(const Record &record)                  // the one with its key, in its place
    {
        const std::lock_guard guard(m_lock);
        const qsizetype index = indexOf(record->key());
        if (index >= 0)
            m_records[index] = record;
        return index >= 0;
    }

private:
    qsizetype indexOf(const QString &key) const
    {
        const auto found = std::ranges::find_if(m_records, [&](const Record &record) { return record->key() == key; });
        return found == m_records.end() ? -1 : found - m_records.begin();
    }

    const QString m_filePath;
    const Order m_order;
    Archive::Found m_found;
    mutable std::mutex m_lock;
    QList<Record> m_records;
};
