#pragma once
#include "NewSearchViewController/Cells/SearchBaseCell.h"

// The rows before a search: suggestions while the viewer types, else the ranks of what others look for.

class SearchSuggestTitleCell : public SearchBaseCell
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(SearchSuggestTitleCell, QString, titleLabel)
public:
    using SearchBaseCell::SearchBaseCell;
    void setCellContentWithData(const QVariant &data) override;
};

class SearchSuggestImageCell : public SearchBaseCell
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(SearchSuggestImageCell, QString, iconImageView)
    SHOWS(SearchSuggestImageCell, QString, nameLabel)
    SHOWS(SearchSuggestImageCell, QString, descLabel)
    SHOWS(SearchSuggestImageCell, QString, directorLabel)
public:
    using SearchBaseCell::SearchBaseCell;
    void setCellContentWithData(const QVariant &data) override;
};

class SearchTopTitleCell : public SearchBaseCell
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(SearchTopTitleCell, QString, titleLabel)
public:
    using SearchBaseCell::SearchBaseCell;
    void setCellContentWithData(const QVariant &data) override;
};

class SearchTopRankCell : public SearchBaseCell
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(SearchTopRankCell, QVariantList, tiles)       // "backgroundImage", "titleLabel", "hotTypeImage", "rangeImage"
public:
    using SearchBaseCell::SearchBaseCell;
    void setCellContentWithData(const QVariant &data) override;
    Q_INVOKABLE void jumpHandle(int index);
private:
    QList<std::shared_ptr<TemplateData>> m_dataArray;
};
