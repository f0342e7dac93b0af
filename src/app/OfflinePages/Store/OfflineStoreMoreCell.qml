import QtQuick
import Zoderi.Looks
import Zoderi.OfflinePages as App

Rectangle {
    id: root
    required property App.OfflineStoreMoreCell view
    implicitHeight: 40

    IconButton {
        objectName: "moreEpisodes"
        anchors.fill: parent
        name: "add-icon"
        iconSize: 18
        iconColor: App.Colors.accent
        color: App.Colors.accent
        text: "缓存更多"
        onClicked: root.view.tapped()
    }
    Rectangle { y: parent.height - 1; width: parent.width; height: 1; color: App.Colors.line }
}
