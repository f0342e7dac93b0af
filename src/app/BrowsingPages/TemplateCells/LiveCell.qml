import QtQuick
import Zoderi.Looks
import Zoderi.BrowsingPages as App

Item {
    id: root
    required property App.LiveCell view

    Rectangle {
        id: panel
        anchors { fill: parent; leftMargin: 8; rightMargin: 8; topMargin: 8 }
        radius: 6
        color: "white"
        WebImage {
            id: pic
            height: parent.height; width: height * 16 / 9
            url: root.view.pic
            radius: 6
        }
        Text {
            id: name
            anchors { left: pic.right; leftMargin: 10; right: arrow.left; rightMargin: 4
                      verticalCenter: parent.verticalCenter; verticalCenterOffset: root.view.desc === "" ? 0 : -6 }
            text: root.view.name
            elide: Text.ElideRight
            color: App.Colors.ink
            font.pixelSize: 15
        }
        Text {
            anchors { left: name.left; right: name.right; verticalCenter: parent.verticalCenter; verticalCenterOffset: 11 }
            text: root.view.desc
            elide: Text.ElideRight
            color: App.Colors.grey
            font.pixelSize: 12
        }
        Icon {
            id: arrow
            anchors { right: parent.right; rightMargin: 8; verticalCenter: parent.verticalCenter }
            width: 14; height: 14
            name: "titlemore-grey-icon"
        }
        ButtonMask { radius: 6; text: root.view.name; onClicked: root.view.onButtonClick(0) }
    }
}
