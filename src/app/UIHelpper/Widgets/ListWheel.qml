import QtQuick

// Moves a list by the notches of the mouse's wheel, and stops at its ends: `ListWheel { flickable: list }` beside it.
// By itself a Flickable is thrown, which takes the next clicks, and swings beyond its ends as if it were pulled.
WheelHandler {
    id: root
    required property Flickable flickable
    property bool across: false             // a row: a wheel turned sideways moves it, and any other unless this isn't `enabled`
    readonly property bool isMoved: flickable.moving || active || sideways.active       // the list, by the viewer
    readonly property WheelHandler sideways: WheelHandler {
        parent: root.parent
        target: null
        margin: root.margin
        enabled: root.across
        acceptedDevices: root.acceptedDevices
        orientation: Qt.Horizontal
        onWheel: event => root.turn(event.angleDelta.x, event.modifiers)
    }
    parent: flickable
    target: null
    readonly property Item screen: flickable.Window.contentItem                         // the window may be larger
    margin: across && screen && screen.width > screen.height ? 1000 : 0                 // in full screen no other list is in view
    // The arrow keys turn this wheel. By itself a list steps from row to row, and keeps a row that it has left behind.
    Component.onCompleted: {
        const rows = flickable as ListView
        if (!rows || across)
            return
        rows.keyNavigationEnabled = false
        rows.currentIndex = -1
    }
    acceptedDevices: PointerDevice.Mouse | PointerDevice.TouchPad
    onWheel: event => turn(event.angleDelta.y, event.modifiers)
    function turn(angle: real, modifiers: int) {
        const list = flickable
        const isPage = modifiers & (Qt.ShiftModifier | Qt.AltModifier)        // the viewer's Shift, as in all scroll areas, or a key's Alt
        const step = isPage ? (across ? list.width : list.height) : 80
        const wanted = (across ? list.contentX : list.contentY) - angle / 120 * step
        list.cancelFlick()
        for (let time = 0; time < 8; ++time) {          // a list learns where it ends from the rows there
            if (across)
                list.contentX = Math.max(list.originX - list.leftMargin, Math.min(wanted, list.originX + list.contentWidth + list.rightMargin - list.width))
            else
                list.contentY = Math.max(list.originY - list.topMargin, Math.min(wanted, list.originY + list.contentHeight + list.bottomMargin - list.height))
        }
    }
}
