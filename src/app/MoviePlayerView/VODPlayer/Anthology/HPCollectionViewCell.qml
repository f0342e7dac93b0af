import QtQuick
import Zoderi.Looks
import Zoderi.UIHelpper as App

// A scene with a line on it and the name below.
BaseCollectionCell {
    id: root
    width: 130; height: 116
    imageHeight: 73
    fades: true
    Rectangle {
        anchors.right: parent.right
        y: 55
        width: Math.min(title.implicitWidth + 8, 130); height: 18
        visible: title.text !== ""
        color: "#b3000000"
        Text {
            id: title
            anchors { fill: parent; leftMargin: 4; rightMargin: 4 }
            text: root.episode.desc
            elide: Text.ElideRight
            color: "white"
            font.pixelSize: 12
            horizontalAlignment: Text.AlignHCenter
            verticalAlignment: Text.AlignVCenter
        }
    }
    Text {
        y: 78
        width: parent.width; height: 38
        text: root.episode.name
        wrapMode: Text.Wrap
        elide: Text.ElideRight
        maximumLineCount: 2
        color: root.isPlaying ? App.Colors.accent : App.Colors.ink
        font.pixelSize: 14
    }
}
