import QtQuick
import Zoderi.Looks
import Zoderi.LivingPlayer as App

// How many watch, and how long until it begins.
Column {
    id: root
    required property string viewers
    required property App.TimerLabelView countdown
    width: parent.width
    spacing: 5
    Behavior on y { NumberAnimation { duration: 200; easing.type: Easing.OutQuad } }
    Item {
        width: parent.width; height: badge.height
        ViewerBadge { id: badge; objectName: "viewerBadge"; anchors.horizontalCenter: parent.horizontalCenter; text: root.viewers }
    }
    ViewerBadge {
        objectName: "countdown"
        anchors.horizontalCenter: parent.horizontalCenter
        height: 20
        text: root.countdown ? root.countdown.timeLabel : ""
        font.pixelSize: 12
    }
}
