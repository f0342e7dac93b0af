import QtQuick
import Zoderi.PlayerWidgets as App
import Zoderi.Looks

Item {
    id: root
    required property App.ADPauseView view
    WebImage {
        anchors.fill: parent
        background: "#4d1a1a1a"
        url: root.view.adImage
    }
    MouseArea { objectName: "pauseImage"; anchors.fill: parent; onClicked: root.view.clickButton() }
    Rectangle {                                         // seen on any picture
        anchors.centerIn: close
        width: 22; height: 22; radius: 11
        color: "#80000000"
    }
    IconButton {
        id: close
        objectName: "pauseClose"
        anchors { right: parent.right; top: parent.top }
        name: "ad-close"
        iconColor: "white"
        iconSize: 16
        onClicked: root.view.clickRetButton()
    }
}
