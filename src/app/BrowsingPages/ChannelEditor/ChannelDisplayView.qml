pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Templates as T
import Zoderi.BrowsingPages as App

Item {
    id: root
    required property App.ChannelDisplayView view

    Repeater {
        model: root.view.icons
        App.Face {
            id: icon
            required property App.ChannelIconView view
            anchors.fill: parent
            of: view
            z: view.isDragged ? 1 : 0
            T.AbstractButton {                          // for the keys: the mouse is taken above it
                x: icon.view.center.x - 32; y: icon.view.center.y - 42
                width: 64; height: 84
                onClicked: root.view.tapGestureAction(icon.view.center)
            }
        }
    }
    // A finger on an icon that can move belongs to that icon; elsewhere the page may scroll.
    MouseArea {
        property point start
        property bool hasMoved
        anchors.fill: parent
        pressAndHoldInterval: 500
        onPressed: mouse => {
            start = Qt.point(mouse.x, mouse.y)
            hasMoved = false
            preventStealing = root.view.isDraggableAt(start)
        }
        onPressAndHold: if (!hasMoved) root.view.longGestureAction(start)
        onPositionChanged: mouse => {
            if (!hasMoved && Math.hypot(mouse.x - start.x, mouse.y - start.y) > 10) {
                hasMoved = true
                root.view.dragBegan(start)
            }
            root.view.dragChanged(Qt.point(mouse.x, mouse.y))
        }
        onReleased: root.view.dragEnded()
        onCanceled: root.view.dragEnded()
        onClicked: if (!hasMoved) root.view.tapGestureAction(start)
    }
}
