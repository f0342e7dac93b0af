import QtQuick
import QtQuick.Controls.Basic
import Zoderi.MainView as App

Rectangle {
    id: root
    required property App.PlaceholderViewController view

    Column {
        anchors.centerIn: parent
        spacing: 16
        Text {
            anchors.horizontalCenter: parent.horizontalCenter
            text: root.view.title
            font.pixelSize: 28
            color: Qt.rgba(240 / 255, 96 / 255, 0, 1)
        }
        Text {
            anchors.horizontalCenter: parent.horizontalCenter
            text: root.view.depth > 0 ? "第 %1 页".arg(root.view.depth + 1) : "这一页还没有内容"
            font.pixelSize: 15
            color: "#808080"
        }
        Row {
            anchors.horizontalCenter: parent.horizontalCenter
            spacing: 12
            Button { objectName: "backButton"; text: "返回"; visible: root.view.depth > 0; onClicked: root.view.backClicked() }
            Button { objectName: "nextButton"; text: "下一页"; onClicked: root.view.nextClicked() }
        }
    }
}
