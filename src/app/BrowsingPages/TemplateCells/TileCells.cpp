#include "BrowsingPages/TemplateCells/TileCells.h"

TileCell::TileCell(QObject *parent, int tiles, int parts) : TemplateBaseCell(parent), m_parts(parts)
{
    for (int tag = 0; tag < tiles; ++tag) {
        m_tiles << new TemplateCellItemView(this, tag);
        m_tiles.last()->isHidden = tiles > 1;
    }
}

void TileCell::fill()
{
    const QList<Card> cards = datas();
    for (TemplateCellItemView *tile : m_tiles) {
        const Card card = cards.value(tile->tag());
        tile->fill(card ? *card : TemplateData(), m_parts);
        tile->isHidden = !card && m_tiles.size() > 1;
    }
}

void HotCell::fill()
{
    TileCell::fill();
    playTimeIcon = text(first().playTimeIconUrl);
}

void RankCell::fill()
{
    TileCell::fill();
    hotDegree = oneLine(first().hotDegree);
    static const QStringList arrows{"Ranklist-balance-icon", "Ranklist-up-icon", "Ranklist-down-icon"};
    arrowIcon = datas().isEmpty() ? QString() : arrows.value(integer(first().hotType));
}

#include "moc_TileCells.cpp"
