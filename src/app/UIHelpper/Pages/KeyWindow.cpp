#include "UIHelpper/Pages/KeyWindow.h"
#include "UIHelpper/Alerts/AlertView.h"
#include "UIHelpper/Pages/BaseViewController.h"
#include "UIHelpper/Alerts/BottomPanel.h"
#include "platform/Surroundings.h"

KeyWindow::KeyWindow()
{
    Surroundings &phone = Surroundings::phone();
    connect(&phone, &Surroundings::keyboardChanged, this,
            [&] { keyboardHeight = phone.isKeyboardShown() ? phone.keyboardHeight() : 0; });
}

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

void KeyWindow::goBack()
{
    if (!topView() && std::exchange(panelInPage, nullptr))
        return closePanel();
    if (auto *panel = qobject_cast<BottomPanel *>(topView()))
        panel->cancel();
    else if (auto *alert = qobject_cast<AlertView *>(topView()))
        alert->isCancelHarmless ? alert->clickButtonAtIndex(0) : alert->dismiss();
    else if (topView() && topView()->metaObject()->indexOfMethod("goBack()") >= 0)
        QMetaObject::invokeMethod(topView(), "goBack");
    else if (rootViewController)
        rootViewController->frontPage()->navigationBar->backButton->click();
}
