#include "Dlna/PPMediaObject.h"
#include "platform/Upnp.h"

MediaObjectPtr PPMediaObject::PPMediaObjectWithObject(const Upnp::MediaObject &object)
{
    if (object.type.startsWith(u"object.container"))
        return std::make_shared<PPMediaContainer>(object);
    return std::make_shared<PPMediaItem>(object);
}

QString PPMediaObject::ext() const
{
    const QStringList parts = m_object.resources.value(0).contentType.split(u'/');
    return parts.size() == 2 ? u'.' + parts[1] : QString();
}

QString PPMediaObject::getSize() const
{
    return m_object.resources.isEmpty() ? QString() : QString::number(m_object.resources.first().size);
}

bool PPMediaContainer::updateChildCount(int count)
{
    if (count == -1 || childCount() != -1)
        return false;
    setChildCount(count);
    return true;
}

void PPMediaContainer::updateDataWithBrowseInfo(const BrowseInfo &info)
{
    updateChildCount(info.totalMatches);
    for (const Upnp::MediaObject &object : info.objects)
        list << PPMediaObjectWithObject(object);
}

std::shared_ptr<PPMediaItem> PPMediaItem::withMetaData(const QString &didl)
{
    const QList<Upnp::MediaObject> objects = Upnp::readDidl(didl);
    return objects.isEmpty() ? nullptr : std::make_shared<PPMediaItem>(objects.first());
}

QString PPMediaItem::metaData() const { return m_object.element.isEmpty() ? QString() : Upnp::didlAround(m_object.element); }
