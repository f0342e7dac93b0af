#include "MoviePlayerView/Barrage/BarrageSizeCalculator.h"
#include "BarrageLoader/NewBarrageDataManager.h"
#include <QTextLayout>
#include <cmath>

BarrageSizeCalculator::DisplayType BarrageSizeCalculator::barrageTypeWithData(const NewBarrageData &data)
{
    if (data.type == 0 || data.type == 1)
        return data.isVip == 1 ? Member : Ordinary;
    return data.type == 3 ? Notice : Ordinary;
}

QSizeF BarrageSizeCalculator::barrageSize(const QString &title, int type, double cellWidth)
{
    QFont font;
    font.setPixelSize(FontPixels);
    QTextOption option;
    option.setWrapMode(QTextOption::WrapAnywhere);
    option.setUseDesignMetrics(true);
    QTextLayout layout(QString(title).replace(u'\n', QChar::LineSeparator), font);
    layout.setTextOption(option);
    layout.beginLayout();
    double width = 0;
    for (QTextLine line; layout.lineCount() < 2 && (line = layout.createLine()).isValid();) {
        line.setLineWidth(std::max(1.0, maxBarrageMessageWidthWithType(type, cellWidth)));
        width = std::max(width, line.naturalTextWidth());
    }
    layout.endLayout();
    return {std::ceil(width), layout.lineCount() < 2 ? 36.0 : 57.0};
}

#include "moc_BarrageSizeCalculator.cpp"
