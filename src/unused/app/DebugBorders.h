#pragma once
#include "UIHelpper/Views/Face.h"

class DebugBorders : public QObject
{
    Q_OBJECT
    QML_ELEMENT
public:
    using QObject::QObject;
};

// Shows where a view lies, to someone who looks for a fault in a layout.
inline void addBorders(QObject *view) { coverView(view, new DebugBorders(view)); }
