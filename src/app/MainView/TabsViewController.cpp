#include "MainView/TabsViewController.h"
#include "platform/NotificationCenter.h"

TabsViewController::TabsViewController(QObject *parent) : BaseViewController(parent)
{
    for (int index = 0; TabBarItem *item = tabBar->item(index); ++index) {
        const Ways::MakePage &makePage = *item->firstPage;
        item->selected = [=, this] { setCurrentIndex(index); };
        auto *tab = new PhoneNavigationViewController;
        tab->setNavigationBarHidden(&makePage == &Ways::homeTab);    // the home page brings its own
        tab->pushViewController(makePage ? makePage() : new BaseViewController, false);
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
    if (index == tabBar->indexOf(Ways::homeTab))
        NotificationCenter::post(QStringLiteral("showContinueVideo"));
}

#include "moc_TabsViewController.cpp"
