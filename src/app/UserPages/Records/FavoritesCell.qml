import QtQuick
import Zoderi.Looks
import Zoderi.UIHelpper as App

UserRow {
    id: root
    required property var row
    property real inset: 15
    height: 75
    color: "transparent"
    lineInset: inset
    WebImage { x: root.inset; y: 10; width: 96; height: 54; radius: 3; url: root.row.image ?? ""; placeholder: "favorite_default" }
    Text {
        id: name
        x: root.inset + 106; y: lineCount > 1 ? 7 : 14
        width: root.width - x - 15
        text: root.row.title ?? ""
        color: App.Colors.ink
        font.pixelSize: 14
        wrapMode: Text.Wrap
        maximumLineCount: 2
        elide: Text.ElideRight
    }
    Text {
        x: name.x; y: name.lineCount > 1 ? 50 : 42
        width: name.width
        text: root.row.time ?? ""
        color: App.Colors.grey
        font.pixelSize: 12
        elide: Text.ElideRight
    }
}
