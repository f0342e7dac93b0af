#pragma once
#include "UIHelpper/Pages/PageStack.h"

// Pages that lead on to one another, from the right, and back.
class PhoneNavigationViewController : public PageStack
{
    Q_OBJECT
    QML_ELEMENT
public:
    using PageStack::PageStack;
    explicit PhoneNavigationViewController(BaseViewController *rootViewController, QObject *parent = nullptr)
        : PageStack(parent) { pushViewController(rootViewController, false); }
    void pushViewController(BaseViewController *page, bool animated = true)
    {
        page->hasNavigationBar = !m_isNavigationBarHidden;
        add(page, animated);
    }
    Q_INVOKABLE void popViewController(bool animated = true) { removeFrom(topViewController(), animated); }
    void popToRootViewController(bool animated = true)
    {
        if (viewControllers().size() > 1)
            removeFrom(viewControllers()[1], animated);
    }
    BaseViewController *visibleViewController() const   // the presented page, if there is one
    {
        return presentedViewController() ? presentedViewController() : topViewController();
    }
    // Pages of a controller without bars bring their own: `insertCustomNavigationBar`.
    void setNavigationBarHidden(bool hidden)
    {
        m_isNavigationBarHidden = hidden;
        for (BaseViewController *page : viewControllers())
            page->hasNavigationBar = !hidden;
    }
private:
    bool m_isNavigationBarHidden = false;
};
