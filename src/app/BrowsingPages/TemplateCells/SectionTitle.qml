import QtQuick
import QtQuick.Templates as T
import Zoderi.Looks
import Zoderi.BrowsingPages as App

// A heading with its mark in front, and at its end the way to more.
Item {
    id: root
    required property App.TitleCell view

    Rectangle {
        id: indicateView
        x: 8
        anchors { verticalCenter: parent.verticalCenter; verticalCenterOffset: 1 }
        width: 3; height: 14; radius: 1
        color: App.Colors.accent
    }
    Text {
        anchors { left: indicateView.right; leftMargin: 7; right: more.visible ? more.left : parent.right; rightMargin: 8
                  verticalCenter: parent.verticalCenter }
        text: root.view.name
        elide: Text.ElideRight
        color: App.Colors.ink
        font { pixelSize: 16; weight: Font.Medium }
    }
    T.AbstractButton {
        id: more
        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
        width: 64; height: 40
        visible: root.view.moreButton
        opacity: pressed ? 0.55 : 1
        text: "更多"
        onClicked: root.view.onButtonClick(0)
        contentItem: Item {
            Row {
                anchors { right: parent.right; rightMargin: 6; verticalCenter: parent.verticalCenter }
                spacing: 1
                Text {
                    text: more.text
                    color: App.Colors.grey
                    font.pixelSize: 12
                }
                Icon {
                    anchors.verticalCenter: parent.verticalCenter
                    width: 12; height: 12
                    name: "titlemore-grey-icon"
                }
            }
        }
    }
}
