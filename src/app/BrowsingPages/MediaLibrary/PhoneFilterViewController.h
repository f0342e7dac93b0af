#pragma once
#include "BrowsingPages/MediaLibrary/FilterCell.h"
#include "BrowsingPages/MediaLibrary/MediaLibrarySectionView.h"
#include "UIHelpper/Pages/PhoneTableViewController.h"

// The head of the media library: a row for each of the category's filters, and the bar with the sort buttons.
class PhoneFilterViewController : public PhoneTableViewController
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel *cells READ cells CONSTANT)
    Q_PROPERTY(int tableHeight READ calculateTableHeight CONSTANT)
    OWNS(MediaLibrarySectionView, footerView)
public:
    using SelectedBlock = std::function<void(const QVariantMap &filters)>;     // the values' ids by the filter's type
    explicit PhoneFilterViewController(QObject *parent = nullptr) : PhoneTableViewController(parent) {}
    PhoneFilterViewController(const QString &categoryName, const QVariantMap &defaultFilter, SelectedBlock selblock);

    QAbstractItemModel *cells() { return &m_cells; }
    FilterCell *cell(int row) const { return static_cast<FilterCell *>(m_cells.views().value(row)); }
    int calculateTableHeight() const { return int(m_filterSections.size()) * FilterCell::height; }
    int calculateTotalHeight() const { return calculateTableHeight() + MediaLibrarySectionView::height; }

    void setDefaultFilters(const QVariantMap &preset);  // what no row offers isn't marked
    std::shared_ptr<FilterItem> getFilterItem(const QString &type, const QString &value) const;
    void selectAction(int section, int row);
    void applyFilters();

    void viewDidLoad() override;

private:
    QList<std::shared_ptr<FilterSection>> m_filterSections;
    SelectedBlock m_selectedBlock;
    MediaLibrarySectionView::Chosen m_selectedFilterParams;
    ViewList m_cells{this};
};
