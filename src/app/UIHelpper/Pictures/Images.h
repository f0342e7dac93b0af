#pragma once
#include <QColor>
#include <QImage>

QImage imageWithColor(const QColor &color, const QSize &size);
QString dataAddress(const QImage &image);               // for an Image of the looks; empty for no picture

// A blurred copy: a box blur of that radius, its saturation scaled, then tinted, where the mask is opaque (everywhere
// without one). Nothing for an empty image. Any thread.
QImage applyBlur(const QImage &image, double radius, const QColor &tintColor = {}, double saturationDeltaFactor = 1,
                 const QImage &maskImage = {});
