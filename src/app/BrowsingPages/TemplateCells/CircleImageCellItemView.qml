import QtQuick
import Zoderi.Looks
import Zoderi.BrowsingPages as App

Item {
    id: root
    required property App.TemplateCellItemView view
    visible: !view.isHidden

    Rectangle {                                     // a fine white ring around the picture
        id: panel
        anchors.horizontalCenter: parent.horizontalCenter
        width: 54; height: 54; radius: 27
        color: "white"
        WebImage { anchors { fill: parent; margins: 2 } url: root.view.pic; radius: 25 }
        ButtonMask { radius: 27; text: root.view.name; onClicked: root.view.click() }
    }
    Text {
        anchors { left: parent.left; right: parent.right; margins: 2; top: panel.bottom; topMargin: 5 }
        horizontalAlignment: Text.AlignHCenter
        text: root.view.name
        elide: Text.ElideRight
        color: App.Colors.ink
        font.pixelSize: 12
    }
}
