#include "UIHelpper/Pages/PageStack.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "UIHelpper/Pages/ModalStack.h"
#include "platform/RunLoop.h"
#include <QPointer>

int PageStack::supportedInterfaceOrientations() const
{
    const BaseViewController *top = topViewController();
    return top ? top->supportedInterfaceOrientations() : BaseViewController::supportedInterfaceOrientations();
}

bool PageStack::shouldAutorotate() const { return !topViewController() || topViewController()->shouldAutorotate(); }

// The top page, and those below it that it leaves in view.
QList<BaseViewController *> PageStack::shownChildren() const
{
    QList<BaseViewController *> shown;
    for (auto page = m_stack.rbegin(); page != m_stack.rend(); ++page) {
        shown.prepend(*page);
        if (covers(*page))
            break;
    }
    return shown;
}

void PageStack::add(BaseViewController *page, bool animated, std::function<void()> done)
{
    page->setParent(this);
    if (m_isChanging) {
        onNextTurn(page, [=, this] { add(page, animated, done); });
        return;
    }
    finishMovement();
    BaseViewController *below = topViewController();
    m_stack << page;
    exchange(below, page, false, animated, std::move(done));
}

void PageStack::removeFrom(BaseViewController *page, bool animated, std::function<void()> done)
{
    if (m_isChanging) {
        onNextTurn(page, [=, this] { removeFrom(page, animated, done); });
        return;
    }
    finishMovement();
    const qsizetype at = m_stack.indexOf(page);
    if (at < 1)                                         // the first page stays
        return;
    BaseViewController *leaving = m_stack.takeLast();
    while (m_stack.size() > at)
        drop(m_stack.takeLast());
    exchange(leaving, topViewController(), true, animated, std::move(done));
}

void PageStack::takeOut(BaseViewController *page)
{
    if (page == topViewController())
        return removeFrom(page, true);
    if (m_isChanging) {
        onNextTurn(page, [=, this] { takeOut(page); });
        return;
    }
    finishMovement();
    if (m_stack.removeOne(page))
        drop(page);
}

void PageStack::drop(BaseViewController *page)
{
    page->beginAppearance(false, false);                // one that was left in view
    page->endAppearance();
    m_faces.remove(page);
    page->deleteLater();
}

void PageStack::exchange(BaseViewController *leaving, BaseViewController *arriving, bool isBack, bool animated,
                         std::function<void()> done)
{
    animated = animated && leaving && appearance() == Appeared;
    m_isChanging = true;
    if (appearance() != Disappeared) {
        if (leaving && (isBack || covers(arriving)))
            leaving->beginAppearance(false, animated);
        arriving->beginAppearance(true, animated);
    }
    m_isChanging = false;

    if (!isBack) {
        arriving->place = animated ? outside() : InPlace;
        m_faces.append(arriving);
    }
    if (leaving)
        leaving->isMoving = animated;
    arriving->isMoving = animated;
    if (leaving)
        leaving->place = isBack ? outside() : covered();
    arriving->place = InPlace;
    emit topViewControllerChanged();
    KeyWindow::shared().panelChanged();
    if (ModalStack *screen = modalStack())
        screen->turnToSupported();

    m_end = [=, this, leaving = QPointer(leaving), arriving = QPointer(arriving)] {
        // While the container itself is on its way in, the arriving page ends with it.
        const auto arrive = [&] {
            if (arriving && appearance() != Appearing)
                arriving->endAppearance();
        };
        m_isChanging = true;
        if (arrivesFirst())
            arrive();
        if (leaving)
            leaving->endAppearance();
        if (!arrivesFirst())
            arrive();
        m_isChanging = false;
        if (arriving)
            arriving->isMoving = false;
        if (leaving)
            leaving->isMoving = false;
        if (leaving && isBack) {
            m_faces.remove(leaving);
            leaving->deleteLater();
        }
        if (done)
            done();
    };
    if (animated)
        DelayedCalls::after(movementDuration() / 1000.0, this, "finishMovement", [this] { finishMovement(); });
    else
        finishMovement();
}

void PageStack::finishMovement()
{
    DelayedCalls::cancel(this, "finishMovement");
    if (const auto end = std::exchange(m_end, {}))
        end();
}
