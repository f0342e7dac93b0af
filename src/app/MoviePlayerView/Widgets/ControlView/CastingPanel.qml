import QtQuick
import Zoderi.PlayerWidgets as App
import Zoderi.Looks

// Swipes and taps still reach the picture below: they go to the renderer.
Rectangle {
    id: root
    required property App.CastingPanel view
    property App.BaseControlView controls: null
    visible: !view.isHidden
    color: "#1c1c1e"

    TapArea { visible: !root.view.isRetryHidden; onClicked: root.view.clickBlankArea() }
    Row {
        anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.verticalCenter; verticalCenterOffset: 44 }
        spacing: 6
        Icon { width: 18; height: 18; name: "dlan-device-small-nor"; color: "white" }
        Text {
            width: Math.min(implicitWidth, root.width - 44)
            text: root.view.dlnaTipsLabel
            elide: Text.ElideMiddle
            color: "white"
            font.pixelSize: 14
            fontSizeMode: Text.HorizontalFit; minimumPixelSize: 9       // the words behind a long name matter more
        }
    }
    Row {
        anchors.centerIn: parent
        visible: !root.controls?.progressView.isShown   // which needs the room
        spacing: 92                                     // the play button stands between them
        Choice { text: "更换设备"; onClicked: root.view.clickChangeDevice() }
        Choice { text: "退出投放"; onClicked: root.view.clickStop() }
    }
    component Choice: TextButton {
        height: 32
        outlined: true
        color: "white"
        font.pixelSize: 13
    }
}
