#include "MainView/SubPage.h"
#include "MainView/MainViewController.h"

void SubPage::viewDidLoad(BaseViewController *page, const QString &title)
{
    page->insertCustomNavigationBar();
    page->setNavigationBarTitle(title);
    page->setBackButton([page] { popSelf(page); });
}

void SubPage::viewWillAppear()
{
    if (MainViewController *root = MainViewController::singleton(); !root->isHideTabBar())
        root->hideTabBar(true);
}

static void showTabBarUnderFirstPage(const PhoneNavigationViewController *stack)
{
    MainViewController *root = MainViewController::singleton();
    if (root->isHideTabBar() && stack && stack->viewControllers().size() == 1)
        root->showTabBar(true);
}

void SubPage::viewWillDisappear(const BaseViewController *page) { showTabBarUnderFirstPage(page->navigationController()); }

void SubPage::popSelf(const BaseViewController *page)
{
    PhoneNavigationViewController *stack = page->navigationController();
    if (!stack || stack->topViewController() != page)
        return;
    stack->popViewController();
    showTabBarUnderFirstPage(stack);                    // something may cover the page, which then doesn't disappear
}
