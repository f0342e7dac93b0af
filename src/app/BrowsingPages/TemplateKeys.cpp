#include "BrowsingPages/TemplateKeys.h"
#include "BrowsingPages/TemplateCells/BannerCell.h"
#include "BrowsingPages/TemplateCells/TextCells.h"
#include "BrowsingPages/TemplateCells/TextRollLinkCell.h"
#include "BrowsingPages/TemplateCells/TileCells.h"
#include "platform/Device.h"

namespace {
enum Side { Width, ShorterSide };
struct Row
{
    const QMetaObject *cell = &TemplateBaseCell::staticMetaObject;
    TemplateBaseCell *(*make)(QObject *parent) = [](QObject *parent) { return new TemplateBaseCell(parent); };
    int scaled = 0;                                     // points of a screen 320 points wide; grows with the screen
    int fixed = 0;
    Side side = Width;
};

template<class Cell>
Row row(int scaled, int fixed, Side side = Width)
{
    return {&Cell::staticMetaObject, [](QObject *parent) -> TemplateBaseCell * { return new Cell(parent); }, scaled, fixed, side};
}
}

static QString keyOf(const TemplateItem &section)
{
    const QString key = text(section.type).toLower();
    const QList<Card> cards = section.templateData.all();
    const bool isPlain = key == QLatin1String("title") && !cards.isEmpty()
        && text(cards.first()->tag).compare(QLatin1String("hasline"), Qt::CaseInsensitive) != 0;
    return isPlain ? key + QLatin1String("noline") : key;
}

TemplateKey TemplateKey::of(const TemplateItem &section)
{
    static const QHash<QString, Row> rows{
        {"aceseason", row<HotCell>(130, 54)},
        {"ranklist", row<RankCell>(79, 16)},
        {"subjecthead", row<SpecialTopicCell>(210, 6)},
        {"movieportrait", row<DoubleVerticalNoBottomCell>(210, 16)},
        {"largelandscape", row<BigHorizontalCell>(132, 54)},
        {"largeportrait", row<BigVerticalCell>(306, 54)},
        {"normallandscape", row<DoubleHorizontalCell>(84, 54)},
        {"banner", row<BannerCell>(155, 0)},
        {"live", row<LiveCell>(47, 16, ShorterSide)},
        {"title", row<TitleCell>(0, 42)},
        {"titlenoline", row<TitleNoLineCell>(0, 24)},
        {"tvportrait", row<DoubleVerticalCell>(210, 54)},
        {"splitlabel", row<FourSectionCell>(30, 16)},
        {"normalavatortext", row<FourImageCell>(0, 84)},
        {"roundavatortext", row<FourCircleImageCell>(0, 85)},
        {"recommendapp", row<AppLinkCell>(50, 16)},
        {"largelandscapenodesc", row<BigHorizontalNoDescCell>(132, 37)},
        {"normallandscapenodesc", row<DoubleHorizontalNoDescCell>(84, 37)},
        {"textmorelink", row<TextMoreLinkCell>(0, 34)},
        {"textrolllink", row<TextRollLinkCell>(0, 53)},
    };
    const Row row = rows.value(keyOf(section));
    const QSizeF screen = Device::screenSize();
    const double side = row.side == Width ? screen.width() : std::min(screen.width(), screen.height());
    return {row.cell, int(side * row.scaled / 320) + row.fixed, row.make};
}
