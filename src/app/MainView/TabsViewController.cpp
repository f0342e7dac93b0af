#include "MainView/TabsViewController.h"
#include "UIHelpper/Ways.h"
#include "platform/NotificationCenter.h"

TabsViewController::TabsViewController(QObject *parent) : BaseViewController(parent)
{
    const Ways::MakePage makers[] = {Ways::homeTab, Ways::searchTab, Ways::cardsTab, Ways::offlineTab, Ways::userTab};
    for (int index = 0; index < std::ssize(makers); ++index) {
        TabBarItem *item = tabBar->item(index);
        item->selected = [=, this] { setCurrentIndex(index); };
        auto *tab = new PhoneNavigationViewController;
        tab->setNavigationBarHidden(index == 0);        // the home page brings its own
        tab->pushViewController(makers[index] ? makers[index]() : new BaseViewController, false);
        addChildViewController(tab);
        m_tabs << tab;
    }
    tabBar->item(0)->isSelected = true;
    m_visited.append(m_tabs.first());
}

void TabsViewController::setCurrentIndex(int index)
{
    if (index < 0 || index >= m_tabs.size())
        return;
    if (index != m_currentIndex) {
        PhoneNavigationViewController *leaving = contentController(), *arriving = m_tabs[index];
        tabBar->item(m_currentIndex)->isSelected = false;
        tabBar->item(index)->isSelected = true;
        tabBar->item(index)->hasRedView = false;
        m_currentIndex = index;
        if (!m_visited.views().contains(arriving))
            m_visited.append(arriving);
        if (appearance() == Appearing || appearance() == Appeared) {
            leaving->beginAppearance(false, false);
            arriving->beginAppearance(true, false);
            leaving->endAppearance();
            if (appearance() == Appeared)
                arriving->endAppearance();
        }
    }
    if (index == 0)
        NotificationCenter::post(QStringLiteral("showContinueVideo"));
}

#include "moc_TabsViewController.cpp"
