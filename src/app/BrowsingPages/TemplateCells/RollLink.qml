import QtQuick
import Zoderi.Looks
import Zoderi.BrowsingPages as App

Item {
    id: root
    required property App.TemplateCellItemView view

    Icon {
        width: 40; height: 40
        name: "bulletin-iconbg"
        visible: !picture.isLoaded
    }
    WebImage {
        id: picture
        x: 6; y: 6
        width: 28; height: 28
        url: root.view.pic
        radius: 3
        background: "transparent"
        fades: false
    }
    Text {
        anchors { fill: parent; leftMargin: 40; rightMargin: 15 }
        verticalAlignment: Text.AlignVCenter
        text: root.view.name
        elide: Text.ElideRight
        color: App.Colors.ink
        font.pixelSize: 14
    }
    Icon {
        anchors { right: parent.right; rightMargin: 6; verticalCenter: parent.verticalCenter }
        width: 12; height: 12
        name: "titlemore-grey-icon"
    }
}
