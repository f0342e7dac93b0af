#pragma once
#include "NewSearchViewController/Cells/SearchBaseCell.h"

// A star's videos under their tabs. Pulling the row past an end leads to the tab on that side.
class SearchResultStarVideosView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(SearchResultStarVideosView, QStringList, tabTitles)
    SHOWS(SearchResultStarVideosView, int, currentSelectedIndex)
    SHOWS(SearchResultStarVideosView, QVariantList, videos)     // "image", "name" and "updateDesc" of that tab's
    SHOWS(SearchResultStarVideosView, int, triggerDirection)
public:
    enum Direction { None = 0, ToPrevious = 1, ToNext = 2 };
    Q_ENUM(Direction)
    using QObject::QObject;
    void setTabs(const QList<std::shared_ptr<SearchResultFamousTabList>> &tabs);
    // The index counts on over the tabs, from 1.
    std::function<void(int index, const std::shared_ptr<SearchResultItem> &video)> videoClickWithIndex;

    Q_INVOKABLE void buttonAction(int tab);
    Q_INVOKABLE void didSelectItem(int item);
    Q_INVOKABLE void scrollViewDidScroll(double offset, double contentWidth, double width);
    Q_INVOKABLE void scrollViewWillBeginDecelerating();
private:
    void showTab(int tab);
    QList<std::shared_ptr<SearchResultFamousTabList>> m_tabs;
};
