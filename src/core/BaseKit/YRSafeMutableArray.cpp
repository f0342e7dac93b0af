#include "BaseKit/YRSafeMutableArray.h"

using Guard = std::lock_guard<std::recursive_mutex>;

static QVariantList present(const QVariantList &objects)
{
    QVariantList kept;
    kept.reserve(objects.size());
    for (const QVariant &object : objects)
        if (object.isValid())
            kept << object;
    return kept;
}

static bool areEqualObjects(const QVariant &one, const QVariant &other)
{
    const auto objectIn = [](const QVariant &value) {
        return value.metaType() == QMetaType::fromType<ArchivablePtr>() ? value.value<ArchivablePtr>() : nullptr;
    };
    const ArchivablePtr first = objectIn(one), second = objectIn(other);
    return first && second ? first->isEqual(*second) : one == other;
}

static const bool isArrayRegistered = (Archive::registerClass("YRSafeMutableArray", [] { return ArchivablePtr(std::make_shared<YRSafeMutableArray>()); }), true);

YRSafeMutableArray::YRSafeMutableArray(const QVariantList &objects) : m_objects(present(objects)) {}

YRSafeMutableArray &YRSafeMutableArray::operator=(const YRSafeMutableArray &other)
{
    setArray(other.copy());
    return *this;
}

qint64 YRSafeMutableArray::count() const
{
    Guard guard(m_lock);
    return m_objects.size();
}

QVariant YRSafeMutableArray::objectAtIndex(qint64 index) const
{
    Guard guard(m_lock);
    return m_objects.value(index);
}

void YRSafeMutableArray::insertObject(const QVariant &object, qint64 index)
{
    Guard guard(m_lock);
    if (object.isValid())
        m_objects.insert(index < 0 || index > m_objects.size() ? m_objects.size() : index, object);
}

void YRSafeMutableArray::removeObjectAtIndex(qint64 index)
{
    Guard guard(m_lock);
    if (index >= 0 && index < m_objects.size())
        m_objects.removeAt(index);
}

void YRSafeMutableArray::addObject(const QVariant &object)
{
    Guard guard(m_lock);
    if (object.isValid())
        m_objects << object;
}

void YRSafeMutableArray::removeLastObject()
{
    Guard guard(m_lock);
    if (!m_objects.isEmpty())
        m_objects.removeLast();
}

void YRSafeMutableArray::replaceObjectAtIndex(qint64 index, const QVariant &object)
{
    Guard guard(m_lock);
    if (object.isValid() && index >= 0 && index < m_objects.size())
        m_objects[index] = object;
}

void YRSafeMutableArray::removeObject(const QVariant &object)
{
    Guard guard(m_lock);
    m_objects.removeIf([&](const QVariant &held) { return areEqualObjects(held, object); });
}

void YRSafeMutableArray::removeAllObjects()
{
    Guard guard(m_lock);
    m_objects.clear();
}

qint64 YRSafeMutableArray::indexOfObject(const QVariant &object) const
{
    Guard guard(m_lock);
    const auto found = std::ranges::find_if(m_objects, [&](const QVariant &held) { return areEqualObjects(held, object); });
    return found == m_objects.end() ? NotFound : found - m_objects.begin();
}

void YRSafeMutableArray::setArray(const QVariantList &objects)
{
    Guard guard(m_lock);
    m_objects = present(objects);
}

QVariantList YRSafeMutableArray::copy() const
{
    Guard guard(m_lock);
    return m_objects;
}
