#include "UIHelpper/Pictures/Images.h"
#include <QBuffer>
#include <QPainter>
#include <cmath>

QImage imageWithColor(const QColor &color, const QSize &size)
{
    QImage image(size, QImage::Format_ARGB32_Premultiplied);
    image.fill(color);
    return image;
}

QString dataAddress(const QImage &image)
{
    const bool isPhoto = !image.hasAlphaChannel() && image.width() > 320;
    QBuffer bytes;
    if (image.isNull() || !image.save(&bytes, isPhoto ? "JPEG" : "PNG", isPhoto ? 90 : -1))
        return {};
    return (isPhoto ? "data:image/jpeg;base64," : "data:image/png;base64,") + QString::fromLatin1(bytes.data().toBase64());
}

// One pass along a row or a column: each pixel becomes the mean of `width` pixels around it, the ends repeated.
static void boxBlur(const QRgb *from, QRgb *to, int count, qsizetype step, int width)
{
    const int half = width / 2;
    quint32 sum[4] = {};
    const auto add = [&sum](QRgb pixel, int sign) {
        for (int i = 0; i < 4; ++i)
            sum[i] += sign * int(pixel >> (8 * i) & 0xff);
    };
    const auto at = [=](int i) { return from[qBound(0, i, count - 1) * step]; };
    for (int i = -half; i < width - half; ++i)
        add(at(i), 1);
    for (int i = 0; i < count; ++i) {
        QRgb pixel = 0;
        for (int c = 0; c < 4; ++c)
            pixel |= (sum[c] + width / 2) / width << (8 * c);
        to[i * step] = pixel;
        add(at(i - half), -1);
        add(at(i - half + width), 1);
    }
}

static void saturate(QImage &image, double factor)
{
    for (int y = 0; y < image.height(); ++y) {
        QRgb *line = reinterpret_cast<QRgb *>(image.scanLine(y));
        for (int x = 0; x < image.width(); ++x) {
            const QRgb p = line[x];
            const int alpha = qAlpha(p);
            const double grey = 0.2126 * qRed(p) + 0.7152 * qGreen(p) + 0.0722 * qBlue(p);
            const auto scaled = [=](int value) { return qBound(0, int(std::lround(grey + factor * (value - grey))), alpha); };
            line[x] = qRgba(scaled(qRed(p)), scaled(qGreen(p)), scaled(qBlue(p)), alpha);
        }
    }
}

QImage applyBlur(const QImage &image, double radius, const QColor &tintColor, double saturationDeltaFactor,
                 const QImage &maskImage)
{
    if (image.isNull())
        return {};
    QImage result = image.convertToFormat(QImage::Format_ARGB32_Premultiplied);
    if (radius >= 1) {
        // Three boxes of this width come close to a Gaussian of that radius.
        const int width = int(std::floor(radius * 3 * std::sqrt(2 * M_PI) / 4 + 0.5)) | 1;
        QImage other(result.size(), result.format());
        const qsizetype stride = result.bytesPerLine() / 4;
        QRgb *a = reinterpret_cast<QRgb *>(result.bits()), *b = reinterpret_cast<QRgb *>(other.bits());
        for (int pass = 0; pass < 3; ++pass) {
            for (int y = 0; y < result.height(); ++y)
                boxBlur(a + y * stride, b + y * stride, result.width(), 1, width);
            for (int x = 0; x < result.width(); ++x)
                boxBlur(b + x, a + x, result.height(), stride, width);
        }
    }
    if (saturationDeltaFactor != 1)
        saturate(result, saturationDeltaFactor);
    if (!maskImage.isNull()) {
        QPainter mask(&result);
        mask.setCompositionMode(QPainter::CompositionMode_DestinationIn);
        mask.drawImage(result.rect(), maskImage);
        mask.setCompositionMode(QPainter::CompositionMode_DestinationOver);
        mask.drawImage(0, 0, image);
    }
    if (tintColor.isValid() && tintColor.alpha())
        QPainter(&result).fillRect(result.rect(), tintColor);
    result.setDevicePixelRatio(image.devicePixelRatio());
    return result;
}
