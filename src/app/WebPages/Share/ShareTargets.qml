pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.Looks
import Zoderi.UIHelpper as App

// The places to share to, side by side.
Row {
    id: root
    property bool isWhite                               // over a film
    property real iconSize: 40
    signal tapped(int target)
    Repeater {
        id: targets
        model: [["朋友圈", "friends"], ["微信好友", "wechat"], ["微博", "weibo"], ["QQ", "share-qq"], ["QQ空间", "qqzone"]]
        IconButton {
            required property int index
            required property var modelData
            objectName: "share " + text
            width: (root.width - (targets.count - 1) * root.spacing) / targets.count; height: root.height
            under: true
            text: modelData[0]
            name: modelData[1] + (root.isWhite ? "-white-icon" : "-icon")
            iconSize: root.iconSize
            color: root.isWhite ? "white" : App.Colors.ink
            font.pixelSize: 12
            onClicked: root.tapped(index)
        }
    }
}
