#pragma once
#include "UIHelpper/Views/Shows.h"
#include "UIHelpper/Views/ViewList.h"
#include "UIHelpper/Ways.h"
#include <QtQml/qqmlregistration.h>

// A button of the bar below: a picture over a word.
class TabBarItem : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(TabBarItem, QString, title)
    SHOWS(TabBarItem, QString, image)                       // "tab-home"; selected it is "tab-home-selected"
    SHOWS(TabBarItem, bool, isSelected)
    SHOWS(TabBarItem, bool, hasRedView)                     // something new is there
public:
    using QObject::QObject;
    const Ways::MakePage *firstPage = nullptr;              // of the tab: it names the tab, too
    std::function<void()> selected;
    Q_INVOKABLE void click() { if (selected) selected(); }
};

class MainTabBar : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel *items READ items CONSTANT)
    SHOWS(MainTabBar, bool, isAnimated)                     // how it comes and goes: 0.25 s or at once
    SHOWS(MainTabBar, bool, isHidden)
public:
    explicit MainTabBar(QObject *parent = nullptr);
    QAbstractItemModel *items() { return &m_items; }
    TabBarItem *item(int index) const { return static_cast<TabBarItem *>(m_items.views().value(index)); }
    int indexOf(const Ways::MakePage &tab) const;           // of a slot in Ways.h
    void setHidden(bool hidden, bool animated);
private:
    ViewList m_items{this};
};
