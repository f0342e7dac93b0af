import QtQuick
import Zoderi.Looks
import Zoderi.BrowsingPages as App

// A poster with its name on it.
Item {
    id: root
    required property App.TemplateCellItemView view
    visible: !view.isHidden

    WebImage { id: pic; anchors.fill: parent; url: root.view.pic; radius: 3 }
    PictureShade {
        height: 56
        radius: 3
        visible: root.view.name !== ""
    }
    CornerMark { anchors { top: parent.top; right: parent.right } url: root.view.icon }
    Text {
        anchors { left: parent.left; right: parent.right; rightMargin: 8; bottom: parent.bottom; bottomMargin: 8 }
        text: root.view.name
        elide: Text.ElideRight
        color: "white"
        font.pixelSize: 14
    }
    ButtonMask { text: root.view.name; onClicked: root.view.click() }
}
