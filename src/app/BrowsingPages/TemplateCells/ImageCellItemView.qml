import QtQuick
import Zoderi.Looks
import Zoderi.BrowsingPages as App

Item {
    id: root
    required property App.TemplateCellItemView view
    visible: !view.isHidden

    Rectangle {
        anchors { fill: parent; leftMargin: 4; rightMargin: 4 }
        radius: 6
        color: "white"
        WebImage { width: parent.width; height: parent.height - 24; url: root.view.pic; radius: 6; isFlatBelow: true }
        Text {
            anchors { left: parent.left; right: parent.right; margins: 4; bottom: parent.bottom; bottomMargin: 4 }
            horizontalAlignment: Text.AlignHCenter
            text: root.view.name
            elide: Text.ElideRight
            color: App.Colors.ink
            font.pixelSize: 12
        }
        ButtonMask { radius: 6; text: root.view.name; onClicked: root.view.click() }
    }
}
