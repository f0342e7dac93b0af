#pragma once
#include "MainView/MainTabBar.h"
#include "UIHelpper/Pages/PhoneNavigationViewController.h"

// The five tabs, each with its own stack of pages. Only the selected one appears; the others keep their place.
class TabsViewController : public BaseViewController
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel *visited READ visited CONSTANT)
    OWNS(MainTabBar, tabBar)
    SHOWS(TabsViewController, bool, isUnderLaunchScreen)
public:
    explicit TabsViewController(QObject *parent = nullptr);
    QAbstractItemModel *visited() { return &m_visited; }
    int currentIndex() const { return m_currentIndex; }
    void setCurrentIndex(int index);
    Q_INVOKABLE bool isSelected(BaseViewController *tab) const { return tab == contentController(); }
    PhoneNavigationViewController *contentController() const { return m_tabs[m_currentIndex]; }

    int supportedInterfaceOrientations() const override { return contentController()->supportedInterfaceOrientations(); }
    bool shouldAutorotate() const override { return contentController()->shouldAutorotate(); }
    BaseViewController *frontPage() override { return contentController()->frontPage(); }
protected:
    QList<BaseViewController *> shownChildren() const override { return {contentController()}; }
private:
    QList<PhoneNavigationViewController *> m_tabs;
    ViewList m_visited{this};                           // what has looks
    int m_currentIndex = 0;
};
