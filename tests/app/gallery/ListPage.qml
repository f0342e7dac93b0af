pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.UIHelpper as App
import Zoderi.Looks

PhoneTable {
    id: root
    model: 30
    delegate: Rectangle {
        id: row
        required property int index
        width: ListView.view.width; height: 74
        WebImage { x: 15; y: 10; width: 96; height: 54; radius: 3; url: root.view.picture }
        Text { x: 124; y: 12; width: parent.width - 139; text: "第 " + (row.index + 1) + " 集 北国风光千里冰封万里雪飘"; elide: Text.ElideRight; font.pixelSize: 15; color: App.Colors.ink }
        Text { x: 124; y: 40; text: "128万次播放"; font.pixelSize: 12; color: App.Colors.grey }
        Rectangle { anchors { bottom: parent.bottom; left: parent.left; right: parent.right; leftMargin: 15 } height: 1; color: App.Colors.line }
    }
}
