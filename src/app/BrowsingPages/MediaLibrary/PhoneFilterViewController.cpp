#include "BrowsingPages/MediaLibrary/PhoneFilterViewController.h"

PhoneFilterViewController::PhoneFilterViewController(const QString &categoryName, const QVariantMap &defaultFilter,
                                                     SelectedBlock selblock)
    : m_selectedBlock(std::move(selblock))
{
    if (const auto filters = Filter::defaultFilter())
        if (const auto category = filters->getCategoryFilterByName(categoryName))
            m_filterSections = category->filterSections.all();
    for (int row = 0; row < m_filterSections.size(); ++row) {
        auto *made = new FilterCell(this);
        made->setFilterItems(m_filterSections[row]->filterItems.all());
        made->setSection(row);
        made->setBlock([this](int section, int index) { selectAction(section, index); });
        m_cells.append(made);
    }
    setDefaultFilters(defaultFilter);
}

void PhoneFilterViewController::viewDidLoad()
{
    replaceView(topRefreshView, static_cast<CustomPullToRefreshView *>(nullptr));
    replaceView(bottomRefreshView, static_cast<CustomPullToRefreshView *>(nullptr));
}

void PhoneFilterViewController::setDefaultFilters(const QVariantMap &preset)
{
    m_selectedFilterParams.clear();
    for (auto pair = preset.begin(); pair != preset.end(); ++pair)
        if (const auto item = getFilterItem(pair.key(), text(pair.value())))
            m_selectedFilterParams[pair.key()] = item;
    for (int row = 0; row < m_filterSections.size(); ++row) {
        const FilterSection &section = *m_filterSections[row];
        cell(row)->setSelectedIndex(int(section.filterItems.all().indexOf(m_selectedFilterParams.value(text(section.filterType)))));
    }
    footerView->setStatusBarItems(m_selectedFilterParams);
}

std::shared_ptr<FilterItem> PhoneFilterViewController::getFilterItem(const QString &type, const QString &value) const
{
    for (const auto &section : m_filterSections)
        if (text(section->filterType) == type)
            for (const auto &item : section->filterItems.all())
                if (text(item->id) == value)
                    return item;
    return nullptr;
}

void PhoneFilterViewController::selectAction(int section, int row)
{
    if (const auto filter = m_filterSections.value(section))
        if (const auto item = filter->filterItems.all().value(row))
            m_selectedFilterParams[text(filter->filterType)] = item;
    footerView->setStatusBarItems(m_selectedFilterParams);
    applyFilters();
}

void PhoneFilterViewController::applyFilters()
{
    QVariantMap filters;
    for (auto chosen = m_selectedFilterParams.cbegin(); chosen != m_selectedFilterParams.cend(); ++chosen)
        if (MediaLibrarySectionView::restricts(chosen.value()))
            filters[chosen.key()] = text(chosen.value()->id);
    if (m_selectedBlock)
        m_selectedBlock(filters);
}

#include "moc_PhoneFilterViewController.cpp"
