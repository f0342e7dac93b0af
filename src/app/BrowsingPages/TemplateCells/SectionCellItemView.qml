import QtQuick
import Zoderi.Looks
import Zoderi.BrowsingPages as App

// A word on a picture.
Item {
    id: root
    required property App.TemplateCellItemView view
    visible: !view.isHidden

    WebImage { anchors.fill: parent; url: root.view.pic; radius: 6 }
    Rectangle { anchors.fill: parent; radius: 6; color: "#59000000" }
    Text {
        anchors { fill: parent; leftMargin: 4; rightMargin: 4 }
        horizontalAlignment: Text.AlignHCenter
        verticalAlignment: Text.AlignVCenter
        text: root.view.name
        elide: Text.ElideRight
        color: "white"
        font { pixelSize: 14; weight: Font.Medium }
    }
    ButtonMask { radius: 6; text: root.view.name; onClicked: root.view.click() }
}
