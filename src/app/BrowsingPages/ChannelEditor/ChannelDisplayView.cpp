/*
 * Lays channel icons out in a grid of three columns and turns touches into opening, removing and
 * reordering. m_icons holds the channels in slot order and is what channelArray reports; m_faces
 * is what QML draws, and also holds the placeholder and icons still fading out. Changes go to
 * m_icons first, then layOut moves the icons to their slots, and the delegate hears last, so that
 * it reads the finished order. After an insertion or removal, taps and new drags are refused until
 * the movement is over.
 */
#include "BrowsingPages/ChannelEditor/ChannelDisplayView.h"
#include "platform/Device.h"
#include "platform/RunLoop.h"

constexpr double iconMovement = 0.5;                    // seconds

// Three icons 50 wide share the screen less 30 points of margin. At a width of 390 the step is 210
// / 2 + 50 = 155, so slot 4, the second in the second row, has its centre at (180, 150).
QPointF ChannelDisplayView::centerOfSlot(int slot)
{
    const double step = (Device::screenSize().width() - 30 - 150) / 2 + 50;
    return {slot % 3 * step + 25, slot / 3 * 100 + 50.};
}

ChannelDisplayView::Channels ChannelDisplayView::channelArray() const
{
    Channels channels;
    for (const ChannelIconView *icon : m_icons)
        channels << icon->channelData;
    return channels;
}

// Adds to m_faces alone; the caller puts the icon into m_icons if it is to own a slot, which the
// placeholder does not.
ChannelIconView *ChannelDisplayView::addIcon(const std::shared_ptr<ChannelItem> &channel, int slot, bool isAway)
{
    auto *icon = new ChannelIconView(channel, centerOfSlot(slot), this);
    icon->isAway = isAway;
    m_faces.append(icon);
    return icon;
}

void ChannelDisplayView::sendAway(ChannelIconView *icon)
{
    icon->isAway = true;
    // Tied to the icon and not to the grid, so the cancel in restWhileMoving cannot leave it
    // undeleted.
    DelayedCalls::after(iconMovement, icon, "remove", [this, icon] {
        m_faces.remove(icon);
        icon->deleteLater();
    });
}

void ChannelDisplayView::layOut()
{
    // The dragged icon follows the finger and gets its slot when the drag ends.
    for (int slot = 0; slot < m_icons.size(); ++slot)
        if (m_icons[slot] != m_dragged)
            m_icons[slot]->center = centerOfSlot(slot);
    // Rounds up: 7 icons need (7 + 2) / 3 = 3 rows.
    rows = int(m_icons.size() + 2) / 3;
}

void ChannelDisplayView::restWhileMoving()
{
    m_isResting = true;
    DelayedCalls::cancel(this);
    DelayedCalls::after(iconMovement, this, "rest", [this] { m_isResting = false; });
}

void ChannelDisplayView::reloadData(const Channels &channels)
{
    // Has to come before the icons go, or m_dragged would point to a deleted one. A running drag
    // therefore still reports to the delegate.
    dragEnded();
    m_isEditing = false;
    for (ChannelIconView *icon : std::exchange(m_icons, {})) {
        m_faces.remove(icon);
        icon->deleteLater();
    }
    for (const auto &channel : channels)
        m_icons << addIcon(channel, int(m_icons.size()));
    layOut();
}

void ChannelDisplayView::setChannelEditing(bool editing)
{
    m_isEditing = editing;
    for (ChannelIconView *icon : std::as_const(m_icons))
        icon->isEditing = editing && icon->isEditable();
}

void ChannelDisplayView::insertChannelViewWithData(const std::shared_ptr<ChannelItem> &channel)
{
    restWhileMoving();
    // Created away and brought back in the next line, so that the change makes it grow into place.
    m_icons << addIcon(channel, int(m_icons.size()), true);
    m_icons.last()->isAway = false;
    m_icons.last()->isEditing = m_isEditing;
    layOut();
}

// The slot must exist. The icon's data can still be read for the delegate, since sendAway deletes
// it only after the movement.
void ChannelDisplayView::removeChannelViewWithIndex(int slot)
{
    restWhileMoving();
    ChannelIconView *icon = m_icons.takeAt(slot);
    sendAway(icon);
    layOut();
    if (delegate)
        delegate->tapSuccessWithTarget(this, icon->channelData);
}

// Step by step, past the fixed ones, which keep their slots.
void ChannelDisplayView::exchangeChannelWithIndex(int slot, int destination)
{
    const int step = destination > slot ? 1 : -1;
    // Moving A from slot 0 to 3 in A, F, B, C with F fixed: slot 1 is passed over, A swaps with B,
    // then with C, which gives B, F, C, A. The destination must be editable, or A stops short of
    // it.
    for (int next = slot; next != destination;) {
        next += step;
        if (m_icons[next]->isEditable())
            m_icons.swapItemsAt(std::exchange(slot, next), next);
    }
    layOut();
}

int ChannelDisplayView::slotAt(const QPointF &point, int except) const
{
    for (int slot = 0; slot < m_icons.size(); ++slot)
        if (slot != except && m_icons[slot]->frame().contains(point))
            return slot;
    return -1;
}

void ChannelDisplayView::tapGestureAction(const QPointF &point)
{
    if (m_isResting)
        return;
    const int slot = slotAt(point);
    // In the viewer's own grid a tap opens the channel until editing begins. In a grid without
    // isAllowUserEdit it removes the channel at once.
    if (isAllowUserEdit && !m_isEditing) {
        if (delegate && slot >= 0)
            delegate->openChannel(slot);
    } else if (slot >= 0 && m_icons[slot]->isEditable()) {
        removeChannelViewWithIndex(slot);
    }
}

bool ChannelDisplayView::isDraggableAt(const QPointF &point) const
{
    const int slot = slotAt(point);
    return isAllowUserEdit && !m_isResting && slot >= 0 && m_icons[slot]->isEditable();
}

void ChannelDisplayView::longGestureAction(const QPointF &point)
{
    if (!m_isEditing && isDraggableAt(point) && delegate)
        delegate->beginEditing();
    dragBegan(point);
}

void ChannelDisplayView::dragBegan(const QPointF &point)
{
    if (m_dragged || !isDraggableAt(point))
        return;
    const int slot = slotAt(point);
    m_dragged = m_icons[slot];
    // Keeps the icon from jumping under the finger: gripped 5 points right of its centre, it stays
    // 5 points left of the finger.
    m_dragOffset = point - m_dragged->center;
    finger = point;
    m_dragged->isDragged = true;
    isDragging = true;
    m_placeholder = addIcon(m_dragged->channelData, slot);
    m_placeholder->isPlaceholder = true;
    for (ChannelIconView *icon : std::as_const(m_icons))
        if (icon != m_dragged && icon->isEditable())
            emit icon->pulse();
}

void ChannelDisplayView::dragChanged(const QPointF &point)
{
    if (!m_dragged)
        return;
    finger = point;
    m_dragged->center = point - m_dragOffset;
    // The dragged icon lies under the finger itself, so its own slot is left out of the search.
    const int slot = int(m_icons.indexOf(m_dragged)), destination = slotAt(point, slot);
    if (destination < 0 || !m_icons[destination]->isEditable())
        return;
    m_placeholder->center = centerOfSlot(destination);
    exchangeChannelWithIndex(slot, destination);
}

void ChannelDisplayView::dragEnded()
{
    if (!m_dragged)
        return;
    // Cleared before layOut, which would otherwise pass the icon over and leave it where it was
    // dropped.
    std::exchange(m_dragged, nullptr)->isDragged = false;
    isDragging = false;
    sendAway(std::exchange(m_placeholder, nullptr));
    layOut();
    if (delegate)
        delegate->channelsChanged();
}

#include "moc_ChannelDisplayView.cpp"
