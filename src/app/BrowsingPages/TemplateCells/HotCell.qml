import QtQuick
import Zoderi.Looks
import Zoderi.BrowsingPages as App

Item {
    id: root
    required property App.HotCell view
    TemplateCellItemView {
        id: tile
        anchors { fill: parent; leftMargin: 8; rightMargin: 8; topMargin: 8 }
        view: root.view.tile(0)
        textWidth: width - (time.visible ? time.width + 24 : 16)
    }
    WebImage {
        id: time
        anchors { right: tile.right; rightMargin: 8; bottom: tile.bottom; bottomMargin: 13 }
        width: 40; height: 20
        visible: url !== ""
        url: root.view.playTimeIcon
        background: "transparent"
        fits: true
    }
}
