pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Controls.Basic
import Zoderi.Looks
import Zoderi.OrvoPlayer as App
import Zoderi.UIHelpper as App

Rectangle {
    id: root
    required property App.TrialPlayerViewController view
    readonly property bool isFull: width > height
    function colorOf(definition) { return view.definition === definition ? App.Colors.accent : "white" }
    color: "#1c1c1e"

    App.Face {
        id: video
        of: root.view.videoView
        width: root.width
        height: root.isFull ? root.height : root.width * 9 / 16
    }
    Text {
        anchors { left: video.left; bottom: video.bottom; margins: 10 }
        text: root.view.state + "  " + root.view.node
        color: "white"
        style: Text.Outline
        font.pixelSize: 13
    }
    Column {
        visible: !root.isFull
        anchors { top: video.bottom; left: parent.left; right: parent.right; margins: 16 }
        spacing: 12
        Text {
            text: root.view.time.toFixed(1) + " / " + root.view.duration.toFixed(1)
            color: "white"
            font.pixelSize: 16
        }
        Slider {
            objectName: "position"
            width: parent.width
            to: root.view.duration
            value: root.view.time
            onPressedChanged: if (!pressed) root.view.seekTo(value)
        }
        Row {
            TextButton { objectName: "play"; text: "播放/暂停"; color: "white"; onClicked: root.view.playOrPause() }
            TextButton { text: "流畅"; color: root.colorOf(0); onClicked: root.view.changeDefine(0) }
            TextButton { text: "标清"; color: root.colorOf(1); onClicked: root.view.changeDefine(1) }
            TextButton { text: "高清"; color: root.colorOf(2); onClicked: root.view.changeDefine(2) }
        }
        Text { width: parent.width; wrapMode: Text.Wrap; text: root.view.message; color: App.Colors.accent; font.pixelSize: 14 }
    }
}
