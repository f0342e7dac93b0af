import QtQuick
import Zoderi.Looks
import Zoderi.UserPages as App

Rectangle {
    id: root
    required property App.TicketHeaderView view
    implicitHeight: 176

    Text {
        id: count
        anchors.horizontalCenter: parent.horizontalCenter
        y: 16
        text: root.view.ticketCountLabel
        color: App.Colors.gold
        font.pixelSize: 44
    }
    Text { anchors { left: count.right; leftMargin: 4; baseline: count.baseline } text: "张"; color: App.Colors.gold; font.pixelSize: 14 }
    Text {
        x: 15; y: 84
        width: parent.width - 30
        text: root.view.lastExpireTimeLabel
        color: App.Colors.grey
        font.pixelSize: 13
        elide: Text.ElideRight
        horizontalAlignment: Text.AlignHCenter
    }
    MemberLine { y: 122 }
    Text {
        x: 15
        anchors.verticalCenter: button.verticalCenter
        text: root.view.memberPromtLabel
        color: App.Colors.ink
        font.pixelSize: 14
    }
    TextButton {
        id: button
        objectName: "continueFeeBtn"
        x: parent.width - 15 - width; y: 134
        width: 68; height: 30
        filled: true
        color: App.Colors.gold
        text: root.view.continueFeeBtn
        font.pixelSize: 14
        onClicked: root.view.click()
    }
    MemberLine { y: parent.height - height }
}
