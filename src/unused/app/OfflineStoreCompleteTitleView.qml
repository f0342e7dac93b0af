import QtQuick
import Zoderi.Looks
import Zoderi.Unused as App

Rectangle {
    id: root
    required property App.OfflineStoreCompleteTitleView view
    readonly property bool isUnfolded: view.stage === App.OfflineStoreCompleteTitleView.Unfolded
    readonly property bool isLeaving: view.stage === App.OfflineStoreCompleteTitleView.FoldingAway
    implicitHeight: 59
    color: App.Colors.page
    visible: Math.abs(hinge.angle) < 89
    clip: editing > 0

    // It swings down on a spring, and is folded away without one.
    property real swing: isUnfolded || isLeaving ? 0 : -90
    Behavior on swing { SpringAnimation { spring: 4; damping: 0.16; mass: 2; epsilon: 0.25 } }
    property real fold: isLeaving ? 90 : 0
    Behavior on fold { NumberAnimation { duration: 250; easing.type: Easing.OutQuad } }
    transform: Rotation {
        id: hinge
        origin { x: root.width / 2; y: 0 }
        axis { x: 1; y: 0; z: 0 }
        angle: Math.min(root.swing + root.fold, 90)
    }

    property real editing: view.show ? 1 : 0
    Behavior on editing { NumberAnimation { duration: 250; easing.type: Easing.OutQuad } }
    Rectangle {
        x: 10; y: 10 + 59 * root.editing
        width: parent.width - 20; height: 39
        opacity: 1 - root.editing
        visible: opacity > 0
        radius: 4
        color: detail.pressed ? App.Colors.line : "white"
        border { width: 1; color: App.Colors.line }
        MouseArea { id: detail; objectName: "downloadStateButton"; anchors.fill: parent; onClicked: root.view.downloadDetailAction() }
        Text {
            x: 12; anchors.verticalCenter: parent.verticalCenter
            text: root.view.downloadStateButton
            color: App.Colors.ink
            font.pixelSize: 14
        }
        Text {
            anchors { right: arrow.left; rightMargin: 4; verticalCenter: parent.verticalCenter }
            text: root.view.downloadStateLabel
            color: App.Colors.accent
            font.pixelSize: 12
        }
        Icon {
            id: arrow
            anchors { right: parent.right; rightMargin: 8; verticalCenter: parent.verticalCenter }
            width: 16; height: 16
            name: "titlemore-grey-icon"
        }
    }
    Row {
        x: 10; y: -26 + 40 * root.editing
        spacing: 10
        opacity: root.editing
        visible: opacity > 0
        TextButton { width: root.width / 2 - 15; height: 31; outlined: true; text: "全部选择"; onClicked: root.view.selectAllAction() }
        TextButton { width: root.width / 2 - 15; height: 31; filled: true; text: "删除"; onClicked: root.view.deleteAction() }
    }
}
