#pragma once
#include "platform/Archive.h"
#include <mutex>

// A map from texts to objects that several threads may touch: each operation holds its lock.
// Whoever needs several operations to count as one holds the lock around them (std::lock_guard takes the map itself).
// A null text counts as no key, an invalid value as no object: neither is ever stored. The empty text is a key.
class YRSafeMutableDictionary : public Archivable
{
public:
    YRSafeMutableDictionary() = default;
    explicit YRSafeMutableDictionary(const QVariantMap &objects) { setDictionary(objects); }
    YRSafeMutableDictionary(const QVariantList &objects, const QStringList &keys);     // the first of two equal keys wins
    YRSafeMutableDictionary(const YRSafeMutableDictionary &other) : YRSafeMutableDictionary(other.copy()) {}
    YRSafeMutableDictionary &operator=(const YRSafeMutableDictionary &other);

    qint64 count() const;
    QVariant objectForKey(const QString &key) const;
    void setObject(const QVariant &object, const QString &key);
    void removeObjectForKey(const QString &key);
    void removeAllObjects();
    QStringList allKeys() const { return copy().keys(); }
    void setDictionary(const QVariantMap &objects);
    QVariantMap copy() const;                           // an ordinary map, taken in one step: iterate over this

    void lock() const { m_lock.lock(); }
    void unlock() const { m_lock.unlock(); }

    QByteArray archiveName() const override { return "YRSafeMutableDictionary"; }
    QVariantMap encoded() const override { return copy(); }
    void decode(const QVariantMap &fields) override { setDictionary(fields); }

private:
    mutable std::recursive_mutex m_lock;
    QVariantMap m_objects;
};
