import QtQuick
import Zoderi.Looks
import Zoderi.UIHelpper as App

// A poster with the name below.
BaseCollectionCell {
    id: root
    width: 102; height: 182
    imageHeight: 136
    Text {
        y: 142
        width: parent.width; height: 40
        text: root.episode.name
        wrapMode: Text.Wrap
        elide: Text.ElideRight
        maximumLineCount: 2
        color: App.Colors.ink
        font.pixelSize: 14
    }
}
