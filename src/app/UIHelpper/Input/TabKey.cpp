#include "UIHelpper/Input/TabKey.h"
#include <QKeyEvent>
#include <QQuickWindow>
#include <ranges>

// By itself the key follows the order of the items, in which a list's rows are as they were made.
static void orderRows(QQuickItem *item)
{
    if (!item->isVisible())
        return;
    QList<QQuickItem *> children = item->childItems();
    if (const QQuickItem *list = item->parentItem(); list && list->inherits("QQuickItemView")) {
        const auto place = [](const QQuickItem *row) { return std::pair(row->y(), row->x()); };
        std::stable_sort(children.begin(), children.end(), [=](auto *one, auto *other) { return place(one) < place(other); });
        for (qsizetype row = 1; row < children.size(); ++row)
            children[row]->stackAfter(children[row - 1]);
    }
    for (QQuickItem *child : children)
        orderRows(child);
}

// A button may go or be dimmed by its own press. The key goes on from its place, not from the top of the page.
bool TabKey::eventFilter(QObject *window, QEvent *event)
{
    if (event->type() != QEvent::KeyPress)
        return false;
    const auto &view = static_cast<QQuickWindow &>(*window);
    const int key = static_cast<QKeyEvent *>(event)->key();
    const bool isForward = key == Qt::Key_Tab, isTab = isForward || key == Qt::Key_Backtab;
    if (isTab)
        orderRows(view.contentItem());
    QQuickItem *const focus = view.activeFocusItem();
    m_buttons.removeIf([=](const auto &button) { return !button || button == focus; });
    if (focus && focus->activeFocusOnTab()) {
        m_buttons << focus;
        if (!isTab && focus->inherits("QQuickAbstractButton") && !(focus->isVisible() && focus->property("visualFocus").toBool()))
            focus->setFocus(false);                     // the keys press what has the frame, not what was clicked last
    } else if (focus && isTab)
        for (QQuickItem *button : m_buttons | std::views::reverse)
            if (button->isVisible() && focus->isAncestorOf(button)) {
                button->nextItemInFocusChain(isForward)->forceActiveFocus(isForward ? Qt::TabFocusReason : Qt::BacktabFocusReason);
                return true;
            }
    return false;
}
