#include "BrowsingPages/TemplateCells/TemplateCellItemView.h"

void TemplateCellItemView::fill(const TemplateData &card, int parts)
{
    name = text(card.name);
    desc = parts & Desc ? text(card.desc) : QString();
    tagLabel = parts & TagLabel ? text(card.tag) : QString();
    pic = text(card.picUrl);
    icon = parts & Icon ? text(card.icon) : QString();
}

void TemplateCellItemView::click()
{
    if (auto *cell = qobject_cast<TemplateBaseCell *>(parent()))
        cell->onButtonClick(m_tag);
}

#include "moc_TemplateCellItemView.cpp"
