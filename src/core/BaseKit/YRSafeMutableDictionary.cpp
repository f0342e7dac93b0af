#include "BaseKit/YRSafeMutableDictionary.h"

using Guard = std::lock_guard<std::recursive_mutex>;

static const bool isDictionaryRegistered = (Archive::registerClass("YRSafeMutableDictionary", [] { return ArchivablePtr(std::make_shared<YRSafeMutableDictionary>()); }), true);

YRSafeMutableDictionary::YRSafeMutableDictionary(const QVariantList &objects, const QStringList &keys)
{
    for (qsizetype i = 0; i < std::min(objects.size(), keys.size()); ++i)
        if (!m_objects.contains(keys[i]))
            setObject(objects[i], keys[i]);
}

YRSafeMutableDictionary &YRSafeMutableDictionary::operator=(const YRSafeMutableDictionary &other)
{
    setDictionary(other.copy());
    return *this;
}

qint64 YRSafeMutableDictionary::count() const
{
    Guard guard(m_lock);
    return m_objects.size();
}

QVariant YRSafeMutableDictionary::objectForKey(const QString &key) const
{
    Guard guard(m_lock);
    return key.isNull() ? QVariant() : m_objects.value(key);
}

void YRSafeMutableDictionary::setObject(const QVariant &object, const QString &key)
{
    Guard guard(m_lock);
    if (object.isValid() && !key.isNull())
        m_objects.insert(key, object);
}

void YRSafeMutableDictionary::removeObjectForKey(const QString &key)
{
    Guard guard(m_lock);
    if (!key.isNull())
        m_objects.remove(key);
}

void YRSafeMutableDictionary::removeAllObjects()
{
    Guard guard(m_lock);
    m_objects.clear();
}

void YRSafeMutableDictionary::setDictionary(const QVariantMap &objects)
{
    Guard guard(m_lock);
    m_objects.clear();
    for (auto [key, object] : objects.asKeyValueRange())
        setObject(object, key.isNull() ? QStringLiteral("") : key);     // a plain map doesn't tell them apart
}

QVariantMap YRSafeMutableDictionary::copy() const
{
    Guard guard(m_lock);
    return m_objects;
}
