#pragma once
#include "ServiceApi/Search.h"
#include "UIHelpper/Views/Shows.h"
#include <QtQml/qqmlregistration.h>

class SearchBaseCellDelegate : public Delegate
{
public:
    virtual void didSelectRow(int row) = 0;
    virtual void buttonInCollectionCellClickWithData(const std::shared_ptr<SearchResultItem> &hit, int index, int tp) = 0;
    virtual void searchSmallVideoButtonAction(const std::shared_ptr<SearchResultVideosItemInfo> &video) = 0;
    virtual void searchPlayButtonAction(const std::shared_ptr<SearchResultItem> &hit) = 0;
    virtual void searchTopRankCellClickActionWithList(const QList<std::shared_ptr<TemplateData>> &list, int index) = 0;
    virtual void searchGussLikeCellClickActionWithData(const std::shared_ptr<SearchGussLikeDataItem> &video, int index) = 0;
};

// Whatever stands in the search page's list, its header too.
class SearchRowView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(SearchRowView, double, height)
public:
    using QObject::QObject;
};

// A row for one datum of its own kind; any other leaves it as it is. By itself it shows nothing.
class SearchBaseCell : public SearchRowView
{
    Q_OBJECT
    QML_ELEMENT
public:
    using SearchRowView::SearchRowView;
    int indexPathRow = 0;
    Weak<SearchBaseCellDelegate> baseCellDelegate;
    virtual void setCellContentWithData(const QVariant &) {}
    Q_INVOKABLE void select() { if (baseCellDelegate) baseCellDelegate->didSelectRow(indexPathRow); }
};
