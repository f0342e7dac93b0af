/*
 * Shows one of several pages below a row of tabs and tells each page when it appears or
 * disappears. A tap or a drag ends in setCurrentPage, which moves the tab, asks the data source
 * for the pages again, swaps the shown page and at last deletes the pages that nobody holds any
 * more.
 */
#include "unused/app/PhoneTabTableViewController.h"

// m_contents takes its size from m_dataSource, so the two members must stay declared in that
// order. Without a data source it has no places, and the loops and range checks below then never
// reach the null pointer.
PhoneTabTableViewController::PhoneTabTableViewController(const QStringList &titles, std::unique_ptr<DataSource> dataSource,
                                                         QObject *parent)
    : PhoneTableViewController(parent), m_titles(titles), m_dataSource(std::move(dataSource)),
      m_contents(m_dataSource ? m_dataSource->numberOfControllers() : 0) {}

void PhoneTabTableViewController::viewDidLoad()
{
    setTabs();
    PhoneTableViewController::viewDidLoad();
    setupControllers();
    showCurrentPage();
}

void PhoneTabTableViewController::setTabs()
{
    tabView->setTabItems(m_titles);
    tabView->setActionBlock([this](int tag) { setCurrentPage(validIndexValue(tag)); });
}

void PhoneTabTableViewController::setupControllers()
{
    for (int index = 0; index < m_contents.size(); ++index) {
        BaseViewController *page = m_dataSource->createControllerAtIndex(index);
        m_contents[index] = page;
        // A data source may hand out the same page again; m_made lists it just once.
        if (page && !m_made.contains(page)) {
            page->setParent(this);
            m_made << page;
        }
    }
    setupScrollToTop();
}

// Of all the lists only the selected page's goes to its top with this page.
void PhoneTabTableViewController::setupScrollToTop()
{
    // Otherwise the list of the former page would go on scrolling along.
    disconnect(m_scrollsToTop);
    if (auto *list = qobject_cast<PhoneTableViewController *>(getPageViewControllerAtIndex(currentPage)))
        m_scrollsToTop = connect(this, &PhoneTableViewController::scrollToTop, list, &PhoneTableViewController::scrollToTop);
}

BaseViewController *PhoneTabTableViewController::currentViewController() const
{
    return currentPage >= 0 && currentPage < m_contents.size() ? m_dataSource->controllerAtIndex(currentPage) : nullptr;
}

QList<BaseViewController *> PhoneTabTableViewController::shownChildren() const
{
    return shownPage ? QList{shownPage.value()} : QList<BaseViewController *>();
}

void PhoneTabTableViewController::setCurrentPage(int index)
{
    if (index == currentPage || index < 0 || index >= m_contents.size())
        return;
    currentPage = index;
    tabView->setSelectedIndex(index, true);
    setupControllers();                                 // first: the page that appears must be the one that stays
    showCurrentPage();
    deleteUnheldPages();
}

void PhoneTabTableViewController::showCurrentPage()
{
    // currentPage has already moved on by now, so shownPage is what still knows the page that
    // leaves.
    BaseViewController *leaving = shownPage, *arriving = currentViewController();
    if (leaving == arriving)
        return;
    if (leaving) {
        leaving->beginAppearance(false, false);
        leaving->endAppearance();
    }
    // The arriving page follows the state of this one: both calls if this page has appeared, only
    // the first if it is still appearing, none if it is out of sight.
    if (arriving && (appearance() == Appearing || appearance() == Appeared))
        arriving->beginAppearance(true, false);
    shownPage = arriving;
    if (arriving && appearance() == Appeared)
        arriving->endAppearance();
}

void PhoneTabTableViewController::deleteUnheldPages()
{
    QList<QPointer<BaseViewController>> held = m_contents;
    for (int index = 0; index < m_contents.size(); ++index)
        held << m_dataSource->controllerAtIndex(index);
    // m_made is emptied first and refilled with the held pages; places whose page is already
    // destroyed drop out. deleteLater lets a page finish a call that is still running in it.
    for (const auto &page : std::exchange(m_made, {})) {
        if (page && held.contains(page))
            m_made << page;
        else if (page)
            page->deleteLater();
    }
}

void PhoneTabTableViewController::clearTheController(BaseViewController *page)
{
    if (const qsizetype index = m_contents.indexOf(page); index >= 0)
        m_contents[index] = nullptr;
}

// With 4 pages, -1 gives 3 and 4 gives 0. Other values come back unchanged, even those out of
// range, which setCurrentPage refuses.
int PhoneTabTableViewController::validIndexValue(int index) const
{
    const int count = int(m_contents.size());
    return index == -1 ? count - 1 : index == count ? 0 : index;
}

void PhoneTabTableViewController::setOffsetRadio(double progress)
{
    const int step = progress > 0.5 ? 1 : progress < -0.5 ? -1 : 0;
    // A drag of 0.6 selects the next page and leaves -0.4, the same place counted from the new
    // page. Exactly 0.5 selects nothing.
    offsetRadio = progress - step;
    if (step != 0)
        setCurrentPage(validIndexValue(currentPage + step));
}

#include "moc_PhoneTabTableViewController.cpp"
