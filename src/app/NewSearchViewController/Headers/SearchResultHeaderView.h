#pragma once
#include "NewSearchViewController/Headers/SearchResultStarVideosView.h"

class SearchResultHeaderViewDelegate : public Delegate
{
public:
    virtual void clickWithIndex(int index, const std::shared_ptr<SearchResultItem> &video) = 0;
    virtual void continueSearchWithNoCorr() = 0;
};

// A star's card.
class SearchResultStarInfoView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(SearchResultStarInfoView, QString, iconImageView)
    SHOWS(SearchResultStarInfoView, QString, nameLabel)
    SHOWS(SearchResultStarInfoView, QString, occupationLabel)
    SHOWS(SearchResultStarInfoView, QString, birthdayLabel)
    SHOWS(SearchResultStarInfoView, QString, areaLabel)
public:
    using QObject::QObject;
    void setStarInfoData(const SearchResultFamousInfo &star);
    Q_INVOKABLE void tapGestureAction();                // "StarInfoTouchNotification"
};

// Above the hits: that the words were corrected, and the star who was found.
class SearchResultHeaderView : public SearchRowView
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(SearchResultHeaderView, QString, correction)  // none when the words were searched as they are
    SHOWS(SearchResultHeaderView, QString, orignValue)
    SHOWS(SearchResultHeaderView, SearchResultStarInfoView *, starInfoView)
    SHOWS(SearchResultHeaderView, SearchResultStarVideosView *, starVideosView)
public:
    using SearchRowView::SearchRowView;
    // `corrDictionary` is empty, or has "corrValue" and "orignValue".
    SearchResultHeaderView(const std::shared_ptr<SearchResultFamous> &famous, const QVariantMap &corrDictionary, QObject *parent);
    Weak<SearchResultHeaderViewDelegate> delegate;
    Q_INVOKABLE void orignButtonAction() { if (delegate) delegate->continueSearchWithNoCorr(); }
};
