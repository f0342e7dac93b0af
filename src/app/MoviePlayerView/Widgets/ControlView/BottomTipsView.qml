import QtQuick
import Zoderi.PlayerWidgets as App
import Zoderi.Looks

Rectangle {
    id: root
    required property App.BottomTipsView view
    property real standing: 0
    Component.onCompleted: standing = Qt.binding(() => view.isLeaving ? 0 : 1)
    Behavior on standing { NumberAnimation { duration: 200; easing.type: Easing.OutQuad } }
    transform: Translate { y: (1 - root.standing) * root.height }
    visible: !view.isHidden
    color: "#b3000000"

    Icon {
        id: icon
        x: 10; anchors.verticalCenter: parent.verticalCenter
        width: 16; height: 16
        name: "infotips-play-icon"
    }
    Text {
        anchors { left: icon.right; leftMargin: 5; right: closeButton.left; verticalCenter: parent.verticalCenter }
        text: root.view.text
        elide: Text.ElideRight
        color: "white"
        font.pixelSize: 12
    }
    IconButton {
        id: closeButton
        objectName: "closeTipButton"
        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
        visible: root.view.canBeClosed
        width: 40; height: 44
        iconSize: 14
        name: "infoclose-play-icon"
        onClicked: root.view.clickClose()
    }
}
