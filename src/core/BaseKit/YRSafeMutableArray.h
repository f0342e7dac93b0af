#pragma once
#include "platform/Archive.h"
#include <limits>
#include <mutex>

// The index of what isn't there.
constexpr qint64 NotFound = std::numeric_limits<qint64>::max();

// A list that several threads may touch: each operation holds its lock, and nothing is ever out of range.
// Whoever needs several operations to count as one holds the lock around them (std::lock_guard takes the list itself).
// An invalid value counts as "no object" and is never stored.
class YRSafeMutableArray : public Archivable
{
public:
    YRSafeMutableArray() = default;
    explicit YRSafeMutableArray(const QVariantList &objects);
    YRSafeMutableArray(const YRSafeMutableArray &other) : YRSafeMutableArray(other.copy()) {}
    YRSafeMutableArray &operator=(const YRSafeMutableArray &other);

    qint64 count() const;
    QVariant objectAtIndex(qint64 index) const;
    void insertObject(const QVariant &object, qint64 index);
    void removeObjectAtIndex(qint64 index);
    void addObject(const QVariant &object);
    void removeLastObject();
    void replaceObjectAtIndex(qint64 index, const QVariant &object);
    void removeObject(const QVariant &object);          // every one that equals it
    void removeAllObjects();
    qint64 indexOfObject(const QVariant &object) const;
    bool containsObject(const QVariant &object) const { return indexOfObject(object) != NotFound; }
    void setArray(const QVariantList &objects);
    QVariantList copy() const;                          // an ordinary list, taken in one step

    void lock() const { m_lock.lock(); }
    void unlock() const { m_lock.unlock(); }

    QByteArray archiveName() const override { return "YRSafeMutableArray"; }
    QVariantMap encoded() const override { return {{QStringLiteral("objects"), copy()}}; }
    void decode(const QVariantMap &fields) override { setArray(fields.value(QStringLiteral("objects")).toList()); }

private:
    mutable std::recursive_mutex m_lock;
    QVariantList m_objects;
};
using SafeArrayPtr = std::shared_ptr<YRSafeMutableArray>;
