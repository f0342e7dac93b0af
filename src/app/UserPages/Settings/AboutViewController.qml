pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.Looks
import Zoderi.UserPages as App

Rectangle {
    id: root
    required property App.AboutViewController view
    property int menuRow: -1
    color: App.Colors.page

    Icon {
        objectName: "iconImg"
        anchors.horizontalCenter: parent.horizontalCenter
        y: 48; width: 96; height: 96
        name: "logo"
        MouseArea { anchors.fill: parent; onPressAndHold: root.view.longGestureAction() }
    }
    Text { anchors.horizontalCenter: parent.horizontalCenter; y: 148; text: root.view.versionLabel; color: App.Colors.grey; font.pixelSize: 14 }
    Repeater {
        model: root.view.itemArray
        UserRow {
            id: row
            required property string modelData
            required property int index
            y: 210 + 45 * index; width: root.width; height: 45
            onPressAndHold: root.menuRow = index
            Text {
                anchors.verticalCenter: parent.verticalCenter
                x: 15; width: root.width - 30
                text: row.modelData
                color: "#202020"
                font.pixelSize: 17
                elide: Text.ElideRight
            }
        }
    }
    MouseArea {
        anchors.fill: parent
        visible: root.menuRow >= 0
        onPressed: root.menuRow = -1
        TextButton {
            objectName: "copyButton"
            anchors.horizontalCenter: parent.horizontalCenter
            y: 178 + 45 * root.menuRow; height: 36
            filled: true
            color: App.Colors.bar
            font.pixelSize: 14
            text: "拷贝"
            onClicked: { root.view.copy(root.menuRow); root.menuRow = -1 }
        }
    }
}
