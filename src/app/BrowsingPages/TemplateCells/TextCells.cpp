#include "BrowsingPages/TemplateCells/TextCells.h"

void SpecialTopicCell::fill()
{
    name = text(first().desc);
    pic = text(first().picUrl);
}

void TitleCell::fill()
{
    name = oneLine(first().name);
    moreButton = integer(first().subjectId) > 0;
}

void TextMoreLinkCell::fill() { moreButton = oneLine(first().name); }

void LiveCell::fill()
{
    name = oneLine(first().name);
    desc = oneLine(first().desc);
    pic = text(first().picUrl);
}

void AppLinkCell::fill()
{
    nameLabel = oneLine(first().name);
    descLabel = oneLine(first().desc);
    pic = text(first().picUrl);
}

#include "moc_TextCells.cpp"
