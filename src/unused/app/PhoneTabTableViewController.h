#pragma once
#include "UIHelpper/Pages/PhoneTableViewController.h"
#include "UIHelpper/Widgets/YRSegementControl.h"
#include <QPointer>
#include <memory>

// The pages that it hands out belong to the tabs' page, which deletes those that neither of them holds any more.
class PhoneTabTableViewControllerDataSource
{
public:
    virtual ~PhoneTabTableViewControllerDataSource() = default;
    virtual int numberOfControllers() const = 0;
    virtual BaseViewController *createControllerAtIndex(int index) = 0;
    virtual BaseViewController *controllerAtIndex(int index) const = 0;
};

// The base of list pages with a row of tabs over several pages. A tap on a tab or a sideways drag selects another.
class PhoneTabTableViewController : public PhoneTableViewController
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(PhoneTabTableViewController, int, currentPage)
    SHOWS(PhoneTabTableViewController, double, offsetRadio)         // how far the page is dragged to the left, in pages
    SHOWS(PhoneTabTableViewController, BaseViewController *, shownPage)
    OWNS(TabView, tabView)
public:
    using DataSource = PhoneTabTableViewControllerDataSource;
    explicit PhoneTabTableViewController(const QStringList &titles = {}, std::unique_ptr<DataSource> dataSource = {},
                                         QObject *parent = nullptr);

    void setCurrentPage(int index);                     // all pages are made anew
    Q_INVOKABLE void setOffsetRadio(double progress);   // beyond a half the neighbour is selected
    int validIndexValue(int index) const;               // one step beyond either end leads to the other
    BaseViewController *currentViewController() const;
    bool isCurrentController(const BaseViewController *page) const { return page == currentViewController(); }
    BaseViewController *getPageViewControllerAtIndex(int index) const { return m_contents.value(index); }
    void clearTheController(BaseViewController *page);

    void viewDidLoad() override;

protected:
    QList<BaseViewController *> shownChildren() const override;
    void setTabs();
    void setupControllers();
    void setupScrollToTop();

private:
    void showCurrentPage();
    void deleteUnheldPages();

    const QStringList m_titles;
    const std::unique_ptr<DataSource> m_dataSource;
    QList<QPointer<BaseViewController>> m_contents;     // a place for each page, empty at first
    QList<QPointer<BaseViewController>> m_made;
    QMetaObject::Connection m_scrollsToTop;
};
