#include "MainView/PlaceholderViewController.h"
#include "UIHelpper/PhoneNavigationViewController.h"

PlaceholderViewController::PlaceholderViewController(const QString &title, QObject *parent) : BaseViewController(parent)
{
    this->title = title;
    setNavigationBarTitle(title);
}

void PlaceholderViewController::viewWillAppear(bool)
{
    depth = navigationController() ? int(navigationController()->viewControllers().indexOf(this)) : 0;
}

void PlaceholderViewController::nextClicked()
{
    if (navigationController())
        navigationController()->pushViewController(new PlaceholderViewController(title));
}

void PlaceholderViewController::backClicked()
{
    if (navigationController())
        navigationController()->popViewController();
}
