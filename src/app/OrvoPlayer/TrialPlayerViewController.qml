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
            Repeater {
                model: ["流畅", "标清", "高清"]
                TextButton {
                    required property int index
                    required property string modelData
                    objectName: "definition" + index
                    text: modelData
                    color: root.view.definition === index ? App.Colors.accent : "white"
                    onClicked: root.view.changeDefine(index)
                }
            }
        }
        Text { width: parent.width; wrapMode: Text.Wrap; text: root.view.message; color: App.Colors.accent; font.pixelSize: 14 }
    }
}
