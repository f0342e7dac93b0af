#pragma once
#include "UIHelpper/Views/Face.h"

class DebugBorders : public QObject
{
    Q_OBJECT
    QML_ELEMENT
};

// Shows where a view lies, to someone who looks for a fault in a layout.
inline void addBorders(QObject *view) { coverView(view, new DebugBorders); }
