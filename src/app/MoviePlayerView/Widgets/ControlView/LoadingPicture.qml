import QtQuick
import Zoderi.PlayerWidgets as App
import Zoderi.Looks

// What shows while the video loads: at first with its name, later only that it does.
Item {
    id: root
    required property App.BaseControlView controls
    readonly property bool isFirst: controls.isFirstLoad
    property color cover: "black"
    visible: !controls.isLoadingViewHidden

    Rectangle { anchors.fill: parent; color: root.cover; visible: root.isFirst }
    Column {
        anchors.centerIn: parent
        spacing: 8
        WebImage {
            anchors.horizontalCenter: parent.horizontalCenter
            visible: root.isFirst
            width: 150; height: 54
            fits: true
            background: "transparent"
            placeholder: "logo-loding"
            url: root.controls.logoImageView
        }
        LoadingAnimateView {
            anchors.horizontalCenter: parent.horizontalCenter
            running: root.visible
        }
        Text {
            anchors.horizontalCenter: parent.horizontalCenter
            height: 14
            text: root.controls.netSpeedLabel
            color: "white"
            style: Text.Outline; styleColor: "#4d000000"
            font.pixelSize: 11
        }
        Text {
            anchors.horizontalCenter: parent.horizontalCenter
            visible: root.isFirst
            width: Math.min(implicitWidth, root.width - 32)
            text: root.controls.titleLabel
            elide: Text.ElideRight
            color: "white"
            font.pixelSize: 13
        }
    }
}
