import QtQuick

// Moves a list by the notches of the mouse's wheel, and stops at its ends: `ListWheel { flickable: list }` beside it.
// By itself a Flickable is thrown, which takes the next clicks, and swings beyond its ends as if it were pulled.
WheelHandler {
    id: root
    required property Flickable flickable
    readonly property bool isMoved: flickable.moving || active      // the list, by the viewer
    parent: flickable
    target: null
    acceptedDevices: PointerDevice.Mouse | PointerDevice.TouchPad
    onWheel: event => {
        const step = event.modifiers & Qt.ShiftModifier ? flickable.height : 80       // a page, as in all scroll areas
        const wanted = flickable.contentY - event.angleDelta.y / 120 * step
        flickable.cancelFlick()
        for (let time = 0; time < 2; ++time) {          // a list learns where it ends from the rows there
            const bottom = flickable.originY + flickable.contentHeight + flickable.bottomMargin - flickable.height
            flickable.contentY = Math.max(flickable.originY - flickable.topMargin, Math.min(wanted, bottom))
        }
    }
}
