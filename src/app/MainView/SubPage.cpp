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

void SubPage::viewWillDisappear(const BaseViewController *page)
{
    MainViewController *root = MainViewController::singleton();
    const PhoneNavigationViewController *stack = page->navigationController();
    if (root->isHideTabBar() && stack && stack->viewControllers().size() == 1)
        root->showTabBar(true);
}

void SubPage::popSelf(const BaseViewController *page)
{
    if (PhoneNavigationViewController *stack = page->navigationController(); stack && stack->topViewController() == page)
        stack->popViewController();
}
