#include "UIHelpper/Pages/KeyWindow.h"
#include "UIHelpper/Alerts/AlertView.h"
#include "UIHelpper/Pages/BaseViewController.h"
#include "UIHelpper/Alerts/BottomPanel.h"
#include "UIHelpper/Alerts/HUDLoading.h"
#include "UIHelpper/Pages/ModalStack.h"
#include "UIHelpper/Views/Face.h"
#include "platform/Surroundings.h"
#include <QGuiApplication>
#include <QLineF>
#include <QPointerEvent>
#include <QStyleHints>

constexpr double slip = 20;                             // points that a hurried click may move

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

bool KeyWindow::isInFront(const QObject *view) const
{
    for (auto top = list.views().crbegin(); top != list.views().crend(); ++top)
        if (!(*top)->property("isLeaving").toBool())
            return isShownIn(*top, view);
    return rootViewController && isShownIn(rootViewController->frontPage(), view);
}

void KeyWindow::addSubview(QObject *view)
{
    if (list.views().contains(view))
        return;
    view->setParent(this);
    list.append(view);
    panelChanged();
}

void KeyWindow::removeSubview(QObject *view)
{
    list.remove(view);
    view->deleteLater();
    panelChanged();
}

// A double click is for the panel that its first click has met, and for none that has come or gone since; nor for what
// shows in place of the button that the first has pressed.
bool KeyWindow::isForAnotherPanel(const QPointerEvent &press)
{
    const QPointF place = press.points().first().scenePosition();
    const bool isButtonGone = !lastPress.item || !lastPress.item->property("visible").toBool();
    if ((isButtonGone || panelChanges != lastPress.panelChanges) && (place - lastPress.place).manhattanLength() < 10
        && press.timestamp() - lastPress.time < quint64(QGuiApplication::styleHints()->mouseDoubleClickInterval()))
        return true;
    lastPress = {press.timestamp(), place, panelChanges, {}};
    return false;
}

bool KeyWindow::eventFilter(QObject *window, QEvent *event)
{
    switch (event->type()) {
    case QEvent::MouseButtonPress:
    case QEvent::TouchBegin:
        return isPressIgnored = isForAnotherPanel(static_cast<QPointerEvent &>(*event));
    case QEvent::MouseButtonDblClick:                   // it follows the second press
        return isPressIgnored;
    case QEvent::MouseButtonRelease:
    case QEvent::TouchEnd:
        if (auto &release = static_cast<QPointerEvent &>(*event); !isPressIgnored) {
            QEventPoint &finger = release.point(0);
            QObject *const item = release.exclusiveGrabber(finger);
            const bool isOurs = qmlContext(item);       // and not a web page's, which can't be asked for its type
            const bool isButton = isOurs && item->inherits("QQuickAbstractButton");
            lastPress.item = isButton ? item : window;
            // A list that the press has stopped moves until the release, and that was no click. (After 6.4, Qt sees to it.)
            QObject *list = isOurs ? item : nullptr;
            while (list && !list->property("moving").toBool())
                list = list->property("parent").value<QObject *>();
            if (list)
                release.setExclusiveGrabber(finger, list);
            else if (isButton && QLineF(finger.scenePressPosition(), finger.scenePosition()).length() > slip)
                release.setExclusiveGrabber(finger, nullptr);       // a drag that no list took is none either
        }
        return false;
    default:
        return false;
    }
}

BaseViewController *KeyWindow::pages() const
{
    for (auto view = list.views().crbegin(); view != list.views().crend(); ++view)
        if (auto *over = qobject_cast<ModalStack *>(*view))
            return over;
    return rootViewController;
}

KeyWindow::Scene KeyWindow::scene() const
{
    const auto *screen = qobject_cast<ModalStack *>(pages());
    return {pages() ? pages()->frontPage() : nullptr, screen && screen->interfaceOrientation >= Surroundings::LandscapeLeft};
}

void KeyWindow::setPanelOpen(QObject *panel, bool isOpen, std::function<void()> close)
{
    const bool wasOpen = panelsInPages.removeIf([=](const PanelInPage &open) { return !open.view || open.view == panel; });
    if (isOpen)
        panelsInPages << PanelInPage{panel, scene(), std::move(close)};
    if (isOpen != wasOpen)
        panelChanged();
}

// The last that was opened, of those in view.
bool KeyWindow::closePanelInPage()
{
    for (qsizetype at = panelsInPages.size() - 1; at >= 0; --at) {
        if (panelsInPages[at].view && panelsInPages[at].scene == scene()) {
            panelsInPages.takeAt(at).close();
            return true;
        }
    }
    return false;
}

void KeyWindow::goBack()
{
    if (!topView() || topView() == pages()) {
        if (!closePanelInPage() && pages())
            pages()->frontPage()->navigationBar->backButton->click();
    } else if (auto *panel = qobject_cast<BottomPanel *>(topView())) {
        panel->cancel();
    } else if (auto *alert = qobject_cast<AlertView *>(topView())) {
        alert->decline();
    } else {
        QMetaObject::invokeMethod(topView(), "goBack");
    }
}

void KeyWindow::clearForNewPage()
{
    stopWaiting(this);
    for (QObject *view : QList(list.views())) {
        if (auto *panel = qobject_cast<BottomPanel *>(view); panel && !panel->isLeaving)
            panel->cancel();
        else if (view->metaObject()->indexOfMethod("makeWay()") >= 0)
            QMetaObject::invokeMethod(view, "makeWay");
    }
}

void KeyWindow::declineQuestions()
{
    for (QObject *view : QList(list.views()))
        if (auto *alert = qobject_cast<AlertView *>(view); alert && !alert->otherButtonTitle.value().isEmpty())
            alert->decline();
}
