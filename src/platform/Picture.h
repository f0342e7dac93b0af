#pragma once
#include <QImage>

// One picture of a film, in the size in which it is shown.
struct Picture
{
    QImage image;                                       // null: none
    int rotation = 0;                                   // degrees clockwise by which it is still to be turned
};
