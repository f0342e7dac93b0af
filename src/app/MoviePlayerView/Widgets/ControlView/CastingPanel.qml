import QtQuick
import Zoderi.MoviePlayerView as App
import Zoderi.Looks

// Swipes and taps still reach the picture below: they go to the renderer.
Rectangle {
    id: root
    required property App.CastingPanel view
    visible: !view.isHidden
    color: "#1c1c1e"

    MouseArea { anchors.fill: parent; enabled: !root.view.isRetryHidden; visible: enabled; onClicked: root.view.clickBlankArea() }
    Column {
        anchors.centerIn: parent
        anchors.verticalCenterOffset: 6
        spacing: 10
        Icon { anchors.horizontalCenter: parent.horizontalCenter; width: 40; height: 40; name: "dlan-device-small-nor"; color: "white" }
        Text {
            width: Math.min(implicitWidth, root.width - 32)
            anchors.horizontalCenter: parent.horizontalCenter
            text: root.view.dlnaTipsLabel
            textFormat: Text.PlainText
            elide: Text.ElideMiddle
            color: "white"
            font.pixelSize: 14
        }
        Row {
            anchors.horizontalCenter: parent.horizontalCenter
            spacing: 12
            TextButton { text: "更换设备"; outlined: true; color: "white"; height: 32; font.pixelSize: 13; onClicked: root.view.clickChangeDevice() }
            TextButton { text: "退出投放"; outlined: true; color: "white"; height: 32; font.pixelSize: 13; onClicked: root.view.clickStop() }
        }
    }
}
