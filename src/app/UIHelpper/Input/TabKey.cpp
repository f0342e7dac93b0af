#include "UIHelpper/Input/TabKey.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "UIHelpper/Views/Face.h"
#include <QKeyEvent>
#include <QQmlEngine>
#include <QQuickWindow>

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
// What covers the pages keeps the key from them.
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
    if (!focus || (focus != view.contentItem() && !qmlContext(focus)))      // a web page's own
        return false;
    QQuickItem *from = focus;
    if (focus->activeFocusOnTab()) {
        m_buttons << focus;
        if (!isTab && focus->inherits("QQuickAbstractButton") && !(focus->isVisible() && focus->property("visualFocus").toBool()))
            focus->setFocus(false);                     // the keys press what has the frame, not what was clicked last
    } else if (isTab) {
        for (QQuickItem *button : m_buttons)            // the last of them
            if (button->isVisible() && focus->isAncestorOf(button))
                from = button;
    }
    if (!isTab)
        return false;
    const QObject *cover = KeyWindow::shared().topView();
    QQuickItem *const first = from->nextItemInFocusChain(isForward), *next = first;
    while (cover && !isDrawnIn(cover, next)) {
        next = next->nextItemInFocusChain(isForward);
        if (next == first)
            return true;
    }
    if (focus->activeFocusOnTab() && next == first)        // which the focus finds by itself
        return false;
    next->forceActiveFocus(isForward ? Qt::TabFocusReason : Qt::BacktabFocusReason);
    return true;
}
