import QtQuick
import Zoderi.Looks
import Zoderi.BrowsingPages as App

Item {
    id: root
    required property App.RankCell view
    readonly property App.TemplateCellItemView tile: view.tile(0)

    Rectangle {
        anchors { fill: parent; leftMargin: 8; rightMargin: 8; topMargin: 8 }
        radius: 3
        color: "white"
        WebImage {
            id: pic
            x: 4; y: 4
            height: parent.height - 8; width: height * 16 / 9
            url: root.tile.pic
            radius: 3
        }
        CornerMark { anchors { top: pic.top; right: pic.right } url: root.tile.icon }
        TagBadge { anchors { left: pic.left; bottom: pic.bottom } maximumWidth: pic.width; text: root.tile.tagLabel }
        Text {
            id: name
            anchors { left: pic.right; leftMargin: 10; right: parent.right; rightMargin: 10; top: pic.top; topMargin: 3 }
            text: root.tile.name
            elide: Text.ElideRight
            color: App.Colors.ink
            font.pixelSize: 15
        }
        Text {
            anchors { left: name.left; right: name.right; top: name.bottom; topMargin: 3 }
            text: root.tile.desc
            elide: Text.ElideRight
            color: App.Colors.grey
            font.pixelSize: 12
        }
        Row {
            anchors { left: name.left; bottom: pic.bottom; bottomMargin: 2 }
            spacing: 4
            Text {
                width: Math.min(implicitWidth, name.width - 18)
                text: root.view.hotDegree
                elide: Text.ElideRight
                color: App.Colors.accent
                font { pixelSize: 14; bold: true }
            }
            Icon {
                anchors.verticalCenter: parent.verticalCenter
                width: 14; height: 14
                name: root.view.arrowIcon
            }
        }
        ButtonMask { text: root.tile.name; onClicked: root.tile.click() }
    }
}
