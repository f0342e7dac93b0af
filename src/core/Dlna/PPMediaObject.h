#pragma once
#include "platform/UpnpKit.h"
#include "platform/Url.h"
#include <QObject>
#include <QPointer>

// A container or an item of a media server, or the item that a renderer says it plays.
class PPMediaObject
{
public:
    static std::shared_ptr<PPMediaObject> PPMediaObjectWithObject(const Upnp::MediaObject &object);
    explicit PPMediaObject(Upnp::MediaObject object = {}) : m_object(std::move(object)) {}
    virtual ~PPMediaObject() = default;

    QString name() const { return m_object.title; }
    void setName(const QString &name) { m_object.title = name; }
    QString objectId() const { return m_object.id; }
    QString type() const { return m_object.type; }
    // Of its first resource; empty without one.
    QString uri() const { return m_object.resources.value(0).uri; }
    QString ext() const;                                // ".mp4" for "video/mp4"
    QString getSize() const;

    const Upnp::MediaObject &getMediaObject() const { return m_object; }
    void setObject(const Upnp::MediaObject &object) { m_object = object; }
    QPointer<QObject> owner;

protected:
    Upnp::MediaObject m_object;
};
using MediaObjectPtr = std::shared_ptr<PPMediaObject>;

class PPMediaContainer : public PPMediaObject
{
public:
    struct BrowseInfo
    {
        QList<Upnp::MediaObject> objects;
        int totalMatches = -1;
    };
    using PPMediaObject::PPMediaObject;

    int childCount() const { return m_object.childCount; }         // -1: the server gave none
    void setChildCount(int count) { m_object.childCount = count; }
    bool updateChildCount(int count);                   // only where there is none yet
    void updateDataWithBrowseInfo(const BrowseInfo &info);
    QList<MediaObjectPtr> list;
};

class PPMediaItem : public PPMediaObject
{
public:
    using PPMediaObject::PPMediaObject;
    static std::shared_ptr<PPMediaItem> withMetaData(const QString &didl);     // its first object; null when there is none

    QString metaData() const;
    QString trackName() const { return m_object.title; }
    QString albumName() const { return m_object.album; }
    QString artistName() const { return m_object.artists.value(0); }
    QUrl albumArtURL() const { return urlFromText(m_object.albumArt); }
    qint64 duration() const { return m_object.resources.value(0).duration; }   // seconds
};
