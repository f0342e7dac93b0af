import QtQuick
import Zoderi.PlayerWidgets as App

// Makes its item the handle of a PageDrag. What lies in the item keeps its taps.
DragHandler {
    required property App.PageDrag pageDrag
    target: null
    yAxis.enabled: false
    onActiveTranslationChanged: if (active) pageDrag.handlePan(activeTranslation.x)
    onActiveChanged: if (!active) pageDrag.handlePanEnded(parent.width)
}
