import QtQuick
import Zoderi.Unused as App
import Zoderi.Looks

Rectangle {
    id: root
    required property App.SurplusTimeView view
    implicitWidth: 100; implicitHeight: 30
    radius: 4
    clip: true
    color: "#80000000"

    Text {
        width: 28; height: parent.height
        text: root.view.timeLabel
        color: App.Colors.accent
        font.pixelSize: 15
        horizontalAlignment: Text.AlignRight
        verticalAlignment: Text.AlignVCenter
    }
    TextButton {
        x: 28; width: 72; height: parent.height
        text: "跳过广告"
        color: "white"
        font.pixelSize: 15
        onClicked: root.view.clickSkipButton()
    }
}
