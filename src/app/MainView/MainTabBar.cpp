#include "MainView/MainTabBar.h"

MainTabBar::MainTabBar(QObject *parent) : QObject(parent)
{
    static const struct { const Ways::MakePage &firstPage; const char *title, *image; } tabs[] = {
        {Ways::homeTab, "首页", "tab-home"},
        {Ways::searchTab, "搜索", "tab-search"},
        {Ways::cardsTab, "王牌", "tab-ace"},
        {Ways::offlineTab, "离线", "tab-offline"},
        {Ways::userTab, "我的", "tab-user"},
    };
    for (const auto &tab : tabs) {
        auto *item = new TabBarItem(this);
        item->firstPage = &tab.firstPage;
        item->title = tab.title;
        item->image = tab.image;
        m_items.append(item);
    }
}

int MainTabBar::indexOf(const Ways::MakePage &tab) const
{
    int index = 0;
    while (item(index) && item(index)->firstPage != &tab)
        ++index;
    return index;
}

void MainTabBar::setHidden(bool hidden, bool animated)
{
    isAnimated = animated;
    isHidden = hidden;
}

#include "moc_MainTabBar.cpp"
