import QtQuick
import Zoderi.Looks
import Zoderi.UIHelpper as App

UserRow {
    id: root
    required property var row
    height: title.lineCount > 1 ? 80 : 60
    color: "transparent"
    lineInset: 15
    Text {
        id: title
        x: 15; y: 9
        width: root.width - 30
        text: root.row.title ?? ""
        color: App.Colors.ink
        font.pixelSize: 15
        wrapMode: Text.Wrap
        maximumLineCount: 2
        elide: Text.ElideRight
    }
    Icon { id: from; x: 14; y: root.height - 25; width: 15; height: 15; name: root.row.image ?? ""; color: App.Colors.faint }
    Text {
        anchors.verticalCenter: from.verticalCenter
        x: 34
        width: root.width - 49
        text: root.row.time ?? ""
        color: App.Colors.grey
        font.pixelSize: 12
        elide: Text.ElideRight
    }
}
