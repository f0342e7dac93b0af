import QtQuick
import QtQuick.Templates as T
import Zoderi.Looks
import Zoderi.Unused as App

T.AbstractButton {
    id: root
    required property App.EpisodeButton view
    objectName: "episodeButton"
    implicitWidth: 44; implicitHeight: 44
    enabled: view.title !== ""
    onClicked: view.clicked()

    Rectangle {
        anchors.centerIn: parent
        width: 36; height: 36; radius: 18
        visible: !root.view.isBackViewHidden
        color: App.Colors.accent
    }
    Text {
        anchors.centerIn: parent
        text: root.view.title
        color: root.view.isSelected ? "white" : "#333333"
        font.pixelSize: 18
    }
    Icon {
        anchors.fill: parent
        visible: !root.view.isDownloadImageHidden
        name: root.view.downloadImage
    }
}
