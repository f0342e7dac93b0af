#pragma once
#include <QFontMetricsF>

// The room that a text takes when it is wrapped within `originSize`. Lines that don't fit are left out.
inline QSizeF sizeWithOriginSize(const QString &text, const QSizeF &originSize, const QFont &font)
{
    if (text.isEmpty())
        return {0, 0};
    const QFontMetricsF metrics(font);
    const QSizeF whole = metrics.boundingRect(QRectF({}, originSize), Qt::TextWordWrap, text).size();
    if (whole.height() <= originSize.height())
        return whole.boundedTo(originSize);
    const int furtherLines = std::max(0, int((originSize.height() - metrics.height()) / metrics.lineSpacing()));
    return QSizeF(whole.width(), metrics.height() + furtherLines * metrics.lineSpacing()).boundedTo(originSize);
}
