pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.Looks
import Zoderi.PlayerWidgets as App

// Beside its tags, touches reach the picture.
Item {
    id: root
    required property App.InteractiveOverlay view
    Repeater {
        model: root.view.tags
        MouseArea {
            id: tag
            required property App.OverlayTag view
            objectName: "overlayTag"
            width: words.x + words.width + 12; height: 28
            x: Math.max(0, Math.min(view.point.x - 14, root.width - width))
            y: view.point.y - height / 2
            opacity: !view.isShown ? 0 : pressed ? 0.6 : 1
            visible: opacity > 0
            onClicked: view.clicked()
            Behavior on x { enabled: tag.visible; NumberAnimation { duration: 200 } }
            Behavior on y { enabled: tag.visible; NumberAnimation { duration: 200 } }
            Behavior on opacity { NumberAnimation { duration: 200 } }

            Rectangle { anchors.fill: parent; radius: 14; color: "#99000000" }
            Rectangle {
                x: 9; anchors.verticalCenter: parent.verticalCenter
                width: 10; height: 10; radius: 5
                color: App.Colors.accent
                border { width: 2; color: "white" }
            }
            Text {
                id: words
                x: 25; anchors.verticalCenter: parent.verticalCenter
                width: Math.min(implicitWidth, 200)
                text: tag.view.title
                elide: Text.ElideRight
                color: "white"
                font.pixelSize: 12
            }
        }
    }
}
