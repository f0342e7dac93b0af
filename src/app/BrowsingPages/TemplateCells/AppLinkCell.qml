import QtQuick
import QtQuick.Templates as T
import Zoderi.Looks
import Zoderi.BrowsingPages as App

Item {
    id: root
    required property App.AppLinkCell view

    Rectangle {
        anchors { fill: parent; leftMargin: 8; rightMargin: 8; topMargin: 8 }
        radius: 8
        color: "white"
        WebImage {
            id: pic
            x: 8
            anchors.verticalCenter: parent.verticalCenter
            width: 42; height: 42
            url: root.view.pic
            radius: 9
        }
        Text {
            id: nameLabel
            anchors { left: pic.right; leftMargin: 10; right: downButton.left; rightMargin: 10
                      verticalCenter: parent.verticalCenter; verticalCenterOffset: descLabel.text === "" ? 0 : -10 }
            text: root.view.nameLabel
            elide: Text.ElideRight
            color: App.Colors.ink
            font.pixelSize: 15
        }
        Text {
            id: descLabel
            anchors { left: nameLabel.left; right: nameLabel.right; verticalCenter: parent.verticalCenter; verticalCenterOffset: 11 }
            text: root.view.descLabel
            elide: Text.ElideRight
            color: App.Colors.grey
            font.pixelSize: 12
        }
        T.AbstractButton {
            id: downButton
            anchors { right: parent.right; verticalCenter: parent.verticalCenter }
            width: 76; height: parent.height
            text: "下载"
            onClicked: root.view.onButtonClick(0)
            contentItem: Item {
                Rectangle {
                    anchors.centerIn: parent
                    width: 56; height: 28; radius: 14
                    color: downButton.pressed ? App.Colors.accent : "transparent"
                    border { width: 1; color: App.Colors.accent }
                    Text {
                        anchors.centerIn: parent
                        text: downButton.text
                        color: downButton.pressed ? "white" : App.Colors.accent
                        font.pixelSize: 13
                    }
                }
            }
        }
    }
}
