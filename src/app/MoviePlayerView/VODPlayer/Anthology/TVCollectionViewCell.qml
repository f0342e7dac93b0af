import QtQuick
import Zoderi.Looks
import Zoderi.UIHelpper as App

// An episode by its number.
BaseCollectionCell {
    id: root
    width: 52; height: 44
    background: Rectangle { radius: 3; color: "#eaedf1" }
    contentItem: Text {
        text: parseInt(root.episode.videoIndex) || 0
        color: root.isPlaying ? App.Colors.accent : App.Colors.ink
        font { pixelSize: 16; bold: root.isPlaying }
        horizontalAlignment: Text.AlignHCenter
        verticalAlignment: Text.AlignVCenter
    }
}
