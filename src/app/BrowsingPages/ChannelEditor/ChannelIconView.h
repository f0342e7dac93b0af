#pragma once
#include "ServiceApi/ChannelList.h"
#include "UIHelpper/Views/Shows.h"
#include <QRectF>
#include <QtQml/qqmlregistration.h>

// A channel in the editor: a round picture and its name.
class ChannelIconView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(ChannelIconView, QString, picture)
    SHOWS(ChannelIconView, QString, name)
    SHOWS(ChannelIconView, bool, hasLock)
    SHOWS(ChannelIconView, bool, isEditing)             // wobbles, with its delete badge
    SHOWS(ChannelIconView, bool, isDragged)
    SHOWS(ChannelIconView, bool, isPlaceholder)         // marks where the dragged one will land
    SHOWS(ChannelIconView, bool, isAway)                // small and unseen: before it has come, after it has left
    SHOWS(ChannelIconView, QPointF, center)
public:
    using QObject::QObject;
    ChannelIconView(const std::shared_ptr<ChannelItem> &channel, const QPointF &position, QObject *parent)
        : QObject(parent), channelData(channel)
    {
        picture = text(channel->iconUrl);
        name = text(channel->channelName);
        hasLock = integer(channel->isAllowEdit) != 1;
        center = position;
    }
    const std::shared_ptr<ChannelItem> channelData;
    bool isEditable() const { return isPresent(channelData->isAllowEdit); }
    QRectF frame() const { return {center.value() - QPointF(25, 47), QSizeF(50, 94)}; }
signals:
    void pulse();
};
