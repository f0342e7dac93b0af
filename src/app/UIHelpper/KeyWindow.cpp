#include "UIHelpper/KeyWindow.h"

KeyWindow &KeyWindow::shared()
{
    static KeyWindow window;
    return window;
}

void KeyWindow::addSubview(QObject *view)
{
    if (list.views().contains(view))
        return;
    view->setParent(this);
    list.append(view);
}

void KeyWindow::removeSubview(QObject *view)
{
    list.remove(view);
    view->deleteLater();
}
