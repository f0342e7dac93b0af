#include "NewSearchViewController/Cells/SearchTopCells.h"

void SearchSuggestTitleCell::setCellContentWithData(const QVariant &data)
{
    if (const auto suggestion = record<SearchItem>(data))
        titleLabel = text(suggestion->name);
}

void SearchSuggestImageCell::setCellContentWithData(const QVariant &data)
{
    if (const auto suggestion = record<SearchItem>(data)) {
        iconImageView = text(suggestion->image);
        nameLabel = text(suggestion->name);
        descLabel = text(suggestion->videoType);
        directorLabel = text(suggestion->descStr);
    }
}

void SearchTopTitleCell::setCellContentWithData(const QVariant &data)
{
    const auto section = record<TemplateItem>(data);
    if (const auto first = section ? section->templateData.all().value(0) : nullptr)
        titleLabel = text(first->name);
}

static QString trendPicture(const QVariant &hotType)
{
    if (!isPresent(hotType))
        return {};
    const qint64 trend = integer(hotType);
    return trend == 1 ? "SearchRanklist-up-icon" : trend == 2 ? "SearchRanklist-down-icon" : "SearchRanklist-balance-icon";
}

void SearchTopRankCell::setCellContentWithData(const QVariant &data)
{
    const auto section = record<TemplateItem>(data);
    if (!section)
        return;
    m_dataArray = section->templateData.all();
    QVariantList shownTiles;
    for (const auto &entry : std::as_const(m_dataArray)) {
        const qsizetype rank = shownTiles.size() + 1;
        shownTiles << QVariantMap{{"backgroundImage", text(entry->picUrl)},
                                  {"titleLabel", text(entry->name)},
                                  {"hotTypeImage", trendPicture(entry->hotType)},
                                  {"rangeImage", rank <= 3 ? QStringLiteral("paihang-small%1.png").arg(rank) : QString()}};
    }
    tiles = shownTiles;
}

void SearchTopRankCell::jumpHandle(int index)
{
    if (baseCellDelegate && m_dataArray.value(index))
        baseCellDelegate->searchTopRankCellClickActionWithList(m_dataArray, index);
}

#include "moc_SearchTopCells.cpp"
