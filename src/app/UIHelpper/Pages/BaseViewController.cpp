#include "UIHelpper/Pages/BaseViewController.h"
#include "UIHelpper/Pages/ModalStack.h"
#include "UIHelpper/Pages/PhoneNavigationViewController.h"
#include <QPointer>

template<class Container>
static Container *nearest(const QObject *page)
{
    for (QObject *around = page->parent(); around; around = around->parent())
        if (auto *found = qobject_cast<Container *>(around))
            return found;
    return nullptr;
}

PhoneNavigationViewController *BaseViewController::navigationController() const
{
    return nearest<PhoneNavigationViewController>(this);
}

ModalStack *BaseViewController::modalStack() const { return nearest<ModalStack>(this); }

void BaseViewController::addChildViewController(BaseViewController *page)
{
    page->removeFromParentViewController();
    page->setParent(this);
    m_children << page;
    connect(page, &QObject::destroyed, this, [this, page] { m_children.removeOne(page); });
    if (m_appearance == Appearing || m_appearance == Appeared)
        page->beginAppearance(true, false);
    if (m_appearance == Appeared)
        page->endAppearance();
}

void BaseViewController::removeFromParentViewController()
{
    BaseViewController *parent = parentViewController();
    if (!parent || !parent->m_children.removeOne(this))
        return;
    disconnect(this, &QObject::destroyed, parent, nullptr);
    beginAppearance(false, false);
    endAppearance();
    setParent(nullptr);
}

void BaseViewController::presentViewController(BaseViewController *page, bool animated, std::function<void()> completion)
{
    if (ModalStack *stack = modalStack(); stack && !presentedViewController()) {
        stack->present(page, animated, std::move(completion));
    } else {
        qWarning("%s can't present %s now", metaObject()->className(), page->metaObject()->className());
        page->deleteLater();
    }
}

void BaseViewController::dismissViewController(bool animated, std::function<void()> completion)
{
    if (ModalStack *stack = modalStack())
        stack->dismiss(presentedViewController() ? presentedViewController() : stack->presentedAround(this), animated,
                        std::move(completion));
}

BaseViewController *BaseViewController::presentedViewController() const
{
    const ModalStack *stack = modalStack();
    return stack ? stack->neighbour(stack->presentedAround(this), 1) : nullptr;
}

BaseViewController *BaseViewController::presentingViewController() const
{
    const ModalStack *stack = modalStack();
    return stack ? stack->neighbour(stack->presentedAround(this), -1) : nullptr;
}

static QList<QPointer<BaseViewController>> guarded(const QList<BaseViewController *> &pages)
{
    return {pages.begin(), pages.end()};
}

std::function<void(QObject *, const QString &)> BaseViewController::pageViewHook;

void BaseViewController::announce(const char *selector)
{
    if (pageViewHook)
        pageViewHook(this, QString::fromLatin1(selector));
}

void BaseViewController::beginAppearance(bool appears, bool animated)
{
    if (appears == (m_appearance == Appearing || m_appearance == Appeared))
        return;
    finishMovement();
    if (appears && !std::exchange(m_isLoaded, true)) {
        viewDidLoad();
        announce("viewDidLoad");
    }
    m_appearance = appears ? Appearing : Disappearing;
    m_isAnimated = animated;
    if (appears)
        isOnDisplay = true;
    appears ? viewWillAppear(animated) : viewWillDisappear(animated);
    announce(appears ? "viewWillAppear:" : "viewWillDisappear:");
    for (const auto &child : guarded(shownChildren()))
        if (child)
            child->beginAppearance(appears, animated);
}

void BaseViewController::endAppearance()
{
    if (m_appearance == Disappeared || m_appearance == Appeared)
        return;
    const bool appears = m_appearance == Appearing;
    m_appearance = appears ? Appeared : Disappeared;
    appears ? viewDidAppear(m_isAnimated) : viewDidDisappear(m_isAnimated);
    announce(appears ? "viewDidAppear:" : "viewDidDisappear:");
    for (const auto &child : guarded(shownChildren()))
        if (child)
            child->endAppearance();
    if (m_appearance == Disappeared)
        isOnDisplay = false;
}
