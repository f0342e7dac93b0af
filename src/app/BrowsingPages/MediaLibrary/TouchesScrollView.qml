import QtQuick

// A scroll view whose taps beside its buttons also reach the mouse area behind it; its drags don't.
Flickable {
    id: root
    MouseArea {
        z: -1
        width: Math.max(root.width, root.contentWidth); height: Math.max(root.height, root.contentHeight)
        propagateComposedEvents: true
        onClicked: mouse => mouse.accepted = false
    }
}
