#include "BrowsingPages/TemplateCells/TextCells.h"

void SpecialTopicCell::fill()
{
    name = text(first().desc);
    pic = text(first().picUrl);
}

void TitleCell::fill()
{
    name = text(first().name);
    moreButton = integer(first().subjectId) > 0;
}

void TextMoreLinkCell::fill() { moreButton = text(first().name); }

void LiveCell::fill()
{
    name = text(first().name);
    desc = text(first().desc);
    pic = text(first().picUrl);
}

void AppLinkCell::fill()
{
    nameLabel = text(first().name);
    descLabel = text(first().desc);
    pic = text(first().picUrl);
}

#include "moc_TextCells.cpp"
