#pragma once
#include <QColor>
#include <QImage>

// A landscape in the title's colour; the seed moves the sun and the hills. The title stands at the top, the caption
// under it: applications write on the lower end.
struct Scene
{
    QColor colour;
    uint seed = 0;
    QString title, caption;
    double top = 0.6;                                   // the title's distance from the upper edge, in its lines
};
QImage drawn(const Scene &scene, QSize size);
