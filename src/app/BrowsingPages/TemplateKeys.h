#pragma once
#include "BrowsingPages/TemplateCells/TemplateBaseCell.h"

// Which cell draws a section, and how high its row is. Kinds that aren't known here take no room.
struct TemplateKey
{
    const QMetaObject *cell;
    int height;                                         // points, on this screen
    TemplateBaseCell *(*make)(QObject *parent);

    static TemplateKey of(const TemplateItem &section);
};
