#pragma once
#include "UIHelpper/Pages/PhoneCategoryViewController.h"
#include "UIHelpper/Widgets/TopFloatView.h"

// The base of list pages. Its looks hold a `PhoneTable { view: root.view; model: ...; delegate: ... }`.
class PhoneTableViewController : public PhoneCategoryViewController, public CustomPullToRefreshDelegate
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int tableViewStyle READ tableViewStyle CONSTANT)
    SHOWS(PhoneTableViewController, QObject *, headerView)      // above the rows, scrolls with them
    SHOWS(PhoneTableViewController, bool, loadingView)
    SHOWS(PhoneTableViewController, TopFloatView *, topFloatView)
public:
    explicit PhoneTableViewController(QObject *parent = nullptr);
    enum TableViewStyle { Plain = 0, Grouped = 1 };
    virtual int tableViewStyle() const { return Plain; }

    void initLoadingView() { loadingView = true; }      // the page clears it when its data is there
    // The bar above the list. With "继续观看" in its title it offers to continue watching, under the title of that moment.
    void initTopFloatViewWithTittle(const QString &title, std::function<void()> actionBlock, TopFloatView::Title currentTitle = {});

    virtual void loadData(CustomPullToRefreshView *sender) { sender->didLoadComplete(); }   // a released pull asks for it
    virtual bool isOverOrEmpty() const { return true; }     // then the bottom doesn't load more
    virtual void clearMemory() {}                       // when a page lets go of its data; a page's destructor calls its own

    void didStartLoading(CustomPullToRefreshView *view) override { loadData(view); }
    Q_INVOKABLE void scrollViewDidScroll(double contentY) { if (topFloatView) topFloatView->didScroll(contentY); }

signals:
    void scrollToTop(bool animated);
    void scrollToEnd();
};
