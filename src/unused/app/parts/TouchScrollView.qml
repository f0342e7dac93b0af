import QtQuick

// A scroll view that tells of each touch before it handles it.
Flickable {
    id: root
    signal touchBegan(point at)
    signal touchEnded(point at)
    boundsBehavior: Flickable.DragOverBounds
    PointHandler {
        onActiveChanged: active ? root.touchBegan(point.position) : root.touchEnded(point.position)
    }
}
