import QtQuick
import Zoderi.MoviePlayerView as App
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
    IconButton {
        objectName: "pauseClose"
        anchors { right: parent.right; top: parent.top }
        name: "ad-close"
        iconSize: 20
        onClicked: root.view.clickRetButton()
    }
}
