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

static void showTabBarWithPages(const PhoneNavigationViewController *stack, qsizetype count)
{
    MainViewController *root = MainViewController::singleton();
    if (root->isHideTabBar() && stack && stack->viewControllers().size() == count)
        root->showTabBar(true);
}

void SubPage::viewWillDisappear(const BaseViewController *page) { showTabBarWithPages(page->navigationController(), 1); }

void SubPage::popSelf(const BaseViewController *page)
{
    PhoneNavigationViewController *stack = page->navigationController();
    if (!stack || stack->topViewController() != page)
        return;
    showTabBarWithPages(stack, 2);                      // something may cover the page, which then doesn't disappear
    stack->popViewController();                         // search results hide it again
}
