#include "UIHelpper/Pages/PhoneTableViewController.h"

PhoneTableViewController::PhoneTableViewController(QObject *parent) : PhoneCategoryViewController(parent)
{
    topRefreshView = createTopRefresh(this);
    bottomRefreshView = createBottomRefresh(this);
    bottomRefreshView->isPullable = [this] { return !isOverOrEmpty(); };
}

void PhoneTableViewController::initTopFloatViewWithTittle(const QString &title, std::function<void()> actionBlock,
                                                          TopFloatView::Title currentTitle)
{
    auto *bar = new TopFloatView(title, this, std::move(currentTitle));
    bar->action = std::move(actionBlock);
    replaceView(topFloatView, bar);
}
