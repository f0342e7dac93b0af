import QtQuick

// Pages as wide as itself, side by side in a ring. It wants one page, or three and more.
PathView {
    id: root
    signal swiped(way: int)                         // with the wheel on its side: one page, however far
    interactive: count > 1
    pathItemCount: 3                                // the current page and its neighbours
    snapMode: PathView.SnapOneItem
    highlightRangeMode: PathView.StrictlyEnforceRange
    preferredHighlightBegin: 0.5
    preferredHighlightEnd: 0.5
    highlightMoveDuration: 350
    flickDeceleration: 600
    path: Path {
        startX: -root.width; startY: root.height / 2
        PathLine { x: 2 * root.width; y: root.height / 2 }
    }
    WheelHandler {
        property bool isDone
        enabled: root.interactive
        orientation: Qt.Horizontal
        acceptedDevices: PointerDevice.Mouse | PointerDevice.TouchPad
        onActiveChanged: { isDone = false; rotation = 0 }
        onRotationChanged: {
            if (isDone || Math.abs(rotation) < 15)  // a notch
                return
            isDone = true
            root.swiped(rotation < 0 ? 1 : -1)
        }
    }
}
