import QtQuick
import Zoderi.Looks
import Zoderi.UIHelpper as App

// A scene over the full-screen picture.
BaseCollectionCell {
    id: root
    width: 120; height: 89
    imageHeight: 68
    fades: true
    Rectangle {
        anchors.right: parent.right
        y: 52
        width: Math.min(subTitle.implicitWidth, parent.width); height: 16
        visible: root.episode.desc !== ""
        color: "#b3000000"
        Text {
            id: subTitle
            width: parent.width; height: parent.height
            text: " " + root.episode.desc + " "
            elide: Text.ElideRight
            color: "#cccccc"
            font.pixelSize: 11
            verticalAlignment: Text.AlignVCenter
        }
    }
    Text {
        y: 71
        width: parent.width
        text: root.episode.name
        elide: Text.ElideRight
        color: root.isPlaying ? App.Colors.accent : "#cccccc"
        font.pixelSize: 13
    }
}
