#pragma once
#include <QHash>
#include <QStringList>
#include <QUrl>
#include <functional>
#include <memory>
#include <optional>

// What the application and its UPnP module have in common. Everything on the main thread.
namespace Upnp {

using Values = QList<std::pair<QString, QString>>;      // names and texts, in order
using Results = QHash<QString, QString>;
using Answer = std::function<void(const std::optional<Results> &)>;        // none: it failed

struct Range { int minimum = 0, maximum = 0, step = 0; };
struct Action { QStringList inputs, outputs; };

struct Service
{
    QString kind;                                       // "AVTransport"; whatever its version, it is addressed as version 1
    QHash<QString, Action> actions;
    QHash<QString, std::optional<Range>> variables;
};

struct Device
{
    QString uuid, name, type, host;
    QUrl icon;
    QList<Service> services;                            // of the kinds that were searched for
    const Service *service(const QString &kind) const
    {
        for (const Service &service : services)
            if (service.kind == kind)
                return &service;
        return nullptr;
    }
};
using DevicePtr = std::shared_ptr<const Device>;

// A container or an item of a DIDL-Lite text.
struct MediaObject
{
    struct Resource { QString uri, protocolInfo, contentType; qint64 size = -1, duration = 0; };
    QString id, title, type, album, albumArt;
    QStringList artists;
    QList<Resource> resources;
    int childCount = -1;
    QString element;                                    // its own part of the text
};

// The local networks, from the search's beginning until this is deleted. It calls back in later turns only.
class Network
{
public:
    struct Search
    {
        QString target, serverText;
        QStringList serviceKinds;                       // a device without any of them isn't found
        std::function<void(const DevicePtr &)> found, lost;
        std::function<void(const DevicePtr &, const QString &kind, const Values &)> changed;
    };
    virtual ~Network() = default;
    virtual void searchAgain() = 0;                     // who doesn't answer is lost
    virtual void subscribe(const QString &uuid, const QString &kind) = 0;
    // To each device one after the other. False: it isn't there.
    virtual bool send(const QString &uuid, const QString &kind, const QString &action, const Values &inputs, Answer answer) = 0;
    virtual bool isSending(const QString &uuid) const = 0;
    virtual void finishSending(int milliseconds) = 0;   // also after the main loop has ended
};

struct Module
{
    std::unique_ptr<Network> (*search)(Network::Search);
    QList<MediaObject> (*readDidl)(const QString &text);
};

}
