#pragma once
#include "UIHelpper/Views/Shows.h"
#include <QtQml/qqmlregistration.h>

// The viewer drags a player's page aside by the panel under the picture. Let go beyond a third of its width, it leaves.
class PageDrag : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(PageDrag, bool, isPageDragged)
    SHOWS(PageDrag, double, pageX)                      // how far
public:
    using QObject::QObject;
    bool holdsFurthest = false;                         // it doesn't follow the finger back
    Q_INVOKABLE void handlePan(double x);
    Q_INVOKABLE void handlePanEnded(double width);
signals:
    void draggedAway();                                 // once
private:
    bool m_isDraggedAway = false;
};
