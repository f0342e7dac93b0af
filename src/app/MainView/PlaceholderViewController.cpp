#include "MainView/PlaceholderViewController.h"
#include "UIHelpper/Pages/PhoneNavigationViewController.h"

PlaceholderViewController::PlaceholderViewController(const QString &title, const QString &detail, QObject *parent)
    : BaseViewController(parent)
{
    this->title = title;
    this->detail = detail;
    setNavigationBarTitle(title);
}

void PlaceholderViewController::viewDidLoad()
{
    insertCustomNavigationBar();
    PhoneNavigationViewController *stack = navigationController();
    if (leave)
        setBackButton(leave);
    else if (stack && stack->viewControllers().size() > 1)
        setBackButton([stack] { stack->popViewController(); });
}

#include "moc_PlaceholderViewController.cpp"
