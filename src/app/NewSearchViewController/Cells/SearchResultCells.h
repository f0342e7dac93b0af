#pragma once
#include "NewSearchViewController/Cells/SearchBaseCell.h"

// What the rows of all hits show.
class SearchResultCell : public SearchBaseCell
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(SearchResultCell, QString, iconImageView)
    SHOWS(SearchResultCell, QString, nameLabel)
    SHOWS(SearchResultCell, QString, descLabel)
    SHOWS(SearchResultCell, QString, deirectorLabel)
    SHOWS(SearchResultCell, QString, totalPlayCountLabel)
    SHOWS(SearchResultCell, QString, seriesCountLabel)
    SHOWS(SearchResultCell, QString, videoTimeLabel)
    SHOWS(SearchResultCell, QString, vipIconImage)
    SHOWS(SearchResultCell, bool, isPlayable)           // a tap on the row opens the others
    SHOWS(SearchResultCell, QString, sourceLogoImage)   // a picture of the application; none for the service's own
    SHOWS(SearchResultCell, QVariantList, videoButtons) // "name" and "icon" of those below it
public:
    using SearchBaseCell::SearchBaseCell;
    void setCellContentWithData(const QVariant &data) override;
    Q_INVOKABLE virtual void playVideo() { open("2"); }
    Q_INVOKABLE void allButtonAction() { open("4"); }
    Q_INVOKABLE void buttonAction(int index);           // of `videoButtons`

protected:
    using Videos = QList<std::shared_ptr<SearchResultVideosItemInfo>>;
    virtual Videos videosToOffer(const Videos &) const { return {}; }
    void report(const char *searchNew);
    void open(const char *searchNew);
    std::shared_ptr<SearchResultItem> resultItem;
private:
    Videos m_videos;
};

class SearchSeriesCell : public SearchResultCell
{
    Q_OBJECT
    QML_ELEMENT
public:
    using SearchResultCell::SearchResultCell;
protected:
    Videos videosToOffer(const Videos &list) const override { return list.size() < 2 ? Videos() : list.mid(0, 5); }
};

class SearchTitleCell : public SearchResultCell         // a show, with its newest issue
{
    Q_OBJECT
    QML_ELEMENT
public:
    using SearchResultCell::SearchResultCell;
protected:
    Videos videosToOffer(const Videos &list) const override { return list.mid(0, 1); }
};

class SearchFilmCell : public SearchResultCell
{
    Q_OBJECT
    QML_ELEMENT
public:
    using SearchResultCell::SearchResultCell;
};

class SearchLivingCell : public SearchResultCell
{
    Q_OBJECT
    QML_ELEMENT
public:
    using SearchResultCell::SearchResultCell;
    void playVideo() override { open(nullptr); }
};

class SearchSmallVideoCell : public SearchResultCell
{
    Q_OBJECT
    QML_ELEMENT
public:
    using SearchResultCell::SearchResultCell;
    void playVideo() override;                          // without a report
};

// Up to three videos that the viewer may like, when nothing was found.
class SearchGussLikeCell : public SearchBaseCell
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(SearchGussLikeCell, QVariantList, guesses)    // "name" and "image"
public:
    using SearchBaseCell::SearchBaseCell;
    void setCellContentWithData(const QVariant &data) override;
    Q_INVOKABLE void buttonAction(int slot);
private:
    QList<std::shared_ptr<SearchGussLikeDataItem>> m_dataArray;
};
