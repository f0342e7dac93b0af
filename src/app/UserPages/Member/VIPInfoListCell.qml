import QtQuick
import Zoderi.Looks
import Zoderi.UserPages as App

Item {
    id: root
    required property App.VIPInfoListCell view
    implicitHeight: 70

    Rectangle {
        y: 8
        width: parent.width; height: 62
        MemberLine {}
        MemberLine { y: parent.height - height }
        Text {
            anchors { left: parent.left; leftMargin: 15; right: time.left; rightMargin: 8 }
            y: 9
            text: root.view.mainTitleLabel
            color: root.view.hasStatusImage ? App.Colors.faint : App.Colors.ink
            font.pixelSize: 15
            elide: Text.ElideRight
        }
        Text {
            id: time
            x: parent.width - 15 - width; y: 12
            width: Math.min(implicitWidth, parent.width / 2)
            text: root.view.timeLabel
            color: App.Colors.grey
            font.pixelSize: 12
            elide: Text.ElideRight
        }
        Text {
            x: 15; y: 35
            width: parent.width - (stamp.visible ? 90 : 30)
            text: root.view.subTitleLabel
            color: App.Colors.grey
            font.pixelSize: 12
            elide: Text.ElideRight
        }
        Rectangle {
            id: stamp
            x: parent.width - 15 - width; y: 35
            width: 48; height: 18
            visible: root.view.hasStatusImage
            radius: 2
            border.color: App.Colors.faint
            Text { anchors.centerIn: parent; text: "已失效"; color: App.Colors.faint; font.pixelSize: 11 }
        }
    }
}
