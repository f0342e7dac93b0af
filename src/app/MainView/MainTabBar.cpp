#include "MainView/MainTabBar.h"

MainTabBar::MainTabBar(QObject *parent) : QObject(parent)
{
    for (const auto &[title, image] : {std::pair("首页", "tab-home"), {"搜索", "tab-search"}, {"王牌", "tab-ace"},
                                       {"离线", "tab-offline"}, {"我的", "tab-user"}}) {
        auto *item = new TabBarItem(this);
        item->title = title;
        item->image = image;
        m_items.append(item);
    }
}

void MainTabBar::setHidden(bool hidden, bool animated)
{
    isAnimated = animated;
    isHidden = hidden;
}

#include "moc_MainTabBar.cpp"
