#pragma once
#include "BrowsingPages/ChannelEditor/ChannelIconView.h"
#include "UIHelpper/Views/ViewList.h"

class ChannelDisplayView;

class ChannelDisplayDelegate : public Delegate
{
public:
    virtual void tapSuccessWithTarget(ChannelDisplayView *target, const std::shared_ptr<ChannelItem> &channel) = 0;    // it has left
    virtual void channelsChanged() = 0;                 // maybe: a drag has ended
    virtual void openChannel(int slot) = 0;
    virtual void beginEditing() = 0;                    // by a long press
};

// Channels, three in a row. Those that may be edited leave at a tap; in the viewer's own grid they are dragged into order.
class ChannelDisplayView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel *icons READ icons CONSTANT)
    SHOWS(ChannelDisplayView, int, rows)
    SHOWS(ChannelDisplayView, bool, isDragging)
    SHOWS(ChannelDisplayView, QPointF, finger)          // that drags
public:
    using Channels = QList<std::shared_ptr<ChannelItem>>;
    using QObject::QObject;
    QAbstractItemModel *icons() { return &m_faces; }
    Weak<ChannelDisplayDelegate> delegate;
    bool isAllowUserEdit = false;

    Channels channelArray() const;
    void reloadData(const Channels &channels);          // without movement, and out of editing
    bool channelEditing() const { return m_isEditing; }
    void setChannelEditing(bool editing);
    void insertChannelViewWithData(const std::shared_ptr<ChannelItem> &channel);
    void removeChannelViewWithIndex(int slot);
    void exchangeChannelWithIndex(int slot, int destination);
    static QPointF centerOfSlot(int slot);

    // The viewer's finger, in the grid's own points.
    Q_INVOKABLE void tapGestureAction(const QPointF &point);
    Q_INVOKABLE bool isDraggableAt(const QPointF &point) const;
    Q_INVOKABLE void longGestureAction(const QPointF &point);
    Q_INVOKABLE void dragBegan(const QPointF &point);
    Q_INVOKABLE void dragChanged(const QPointF &point);
    Q_INVOKABLE void dragEnded();                       // or was cancelled

private:
    int slotAt(const QPointF &point, int except = -1) const;
    ChannelIconView *addIcon(const std::shared_ptr<ChannelItem> &channel, int slot, bool isAway = false);
    void sendAway(ChannelIconView *icon);
    void layOut();
    void restWhileMoving();

    QList<ChannelIconView *> m_icons;                   // by their slots
    ViewList m_faces{this};                             // the placeholder and those that are leaving, too
    ChannelIconView *m_dragged = nullptr, *m_placeholder = nullptr;
    QPointF m_dragOffset;
    bool m_isEditing = false;
    bool m_isResting = false;                           // takes no touches
};
