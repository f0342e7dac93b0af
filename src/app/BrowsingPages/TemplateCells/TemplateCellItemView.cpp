#include "BrowsingPages/TemplateCells/TemplateCellItemView.h"

void TemplateCellItemView::fill(const TemplateData &card, int parts)
{
    const QString own = oneLine(card.name);
    name = parts & NameOnPicture && !own.isEmpty() ? "  " + own : own;
    desc = parts & Desc ? oneLine(card.desc) : QString();
    tagLabel = parts & TagLabel ? oneLine(card.tag) : QString();
    pic = text(card.picUrl);
    icon = parts & Icon ? text(card.icon) : QString();
}

void TemplateCellItemView::click()
{
    if (auto *cell = qobject_cast<TemplateBaseCell *>(parent()))
        cell->onButtonClick(m_tag);
}

#include "moc_TemplateCellItemView.cpp"
