#pragma once
#include "UIHelpper/Pages/CustomNavigationBar.h"
#include "platform/Weak.h"
#include <QAbstractListModel>

class BaseViewController;
class SlideSwitchView;

class SlideSwitchViewDelegate : public Delegate
{
public:
    virtual int numberOfTab(SlideSwitchView *view) = 0;
    virtual int heightOfTab(SlideSwitchView *) { return 44; }
    virtual QString slideSwitchViewIndexOfTab(SlideSwitchView *view, int index) = 0;                    // its title
    virtual BaseViewController *slideSwitchViewIndexOfContent(SlideSwitchView *view, int index) = 0;    // a new page
    virtual QString slideSwitchViewSubIconOfTab(SlideSwitchView *, int) { return {}; }                  // a badge's address
    virtual void slideSwitchViewControllerShow(SlideSwitchView *, BaseViewController *, bool /*show*/) {}
};

// Pages side by side under a strip of tabs. Only the page on display and its two neighbours exist.
class SlideSwitchView : public QAbstractListModel
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(SlideSwitchView, int, currentIndex)
    SHOWS(SlideSwitchView, int, tabHeight, 44)
    OWNS(BarButton, rightSideButton)                        // at the right end of the strip
public:
    // The pages become children of the page that owns the view, and appear and disappear with it.
    explicit SlideSwitchView(BaseViewController *owner = nullptr);
    void setSlideSwitchViewDelegate(SlideSwitchViewDelegate *delegate) { this->delegate = delegate; }
    void buildUI();                                         // all tabs anew; every page is dropped
    Q_INVOKABLE void switchPage(int index);                 // out of range: the first
    BaseViewController *currentController() const { return tabs.value(currentIndex).page; }

    enum Role { Title = Qt::UserRole, SubIcon, Page };
    int rowCount(const QModelIndex & = {}) const override { return int(tabs.size()); }
    QVariant data(const QModelIndex &index, int role) const override;
    QHash<int, QByteArray> roleNames() const override { return {{Title, "title"}, {SubIcon, "subIcon"}, {Page, "page"}}; }

private:
    struct Tab { QString title, subIcon; BaseViewController *page = nullptr; };
    void layoutPages();
    void setPage(int index, BaseViewController *page);
    QList<Tab> tabs;
    BaseViewController *const owner;
    Weak<SlideSwitchViewDelegate> delegate;
};
