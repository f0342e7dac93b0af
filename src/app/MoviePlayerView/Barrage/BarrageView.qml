import QtQuick
import Zoderi.Looks
import Zoderi.BarrageViews as App

// One bullet comment as a chat bubble: light under the player (orientation 0), dark over the picture (1).
Item {
    id: root
    required property string title
    required property string iconUrl
    required property bool isSendedBySelf
    required property int type
    property int orientation: 0

    readonly property bool isNotice: type === App.BarrageSizeCalculator.Notice
    readonly property bool isMirrored: isSendedBySelf && orientation === 0
    readonly property size textSize: App.BarrageSizeCalculator.barrageSize(title, type, width)
    readonly property color bubbleColor: orientation === 1 ? (isSendedBySelf ? "#f06000" : "black")
                                       : isNotice ? "#fff0ee" : isSendedBySelf ? "#ffdfc4" : "white"
    objectName: isSendedBySelf ? "ownBubble" : "bubble"
    height: textSize.height + 10

    WebImage {
        x: root.isMirrored ? root.width - 46 : 10; y: 10
        width: 36; height: 36
        radius: 18
        url: root.iconUrl
        placeholder: "Barrage-Headportrait-default"
        background: "transparent"
        fades: false
    }
    Rectangle {
        id: bubble
        x: root.isMirrored ? root.width - width - 56 : 54; y: 10
        width: root.textSize.width + (root.isNotice ? 52 : 31); height: root.textSize.height
        radius: 16
        color: root.bubbleColor
        opacity: root.orientation === 1 ? 0.55 : 1
        Icon {                                          // its tail
            x: root.isMirrored ? parent.width - 1 : -6; y: 13
            width: 7; height: 10
            visible: root.orientation === 0
            rotation: root.isMirrored ? 180 : 0
            name: "Barrage-tail"
            color: root.bubbleColor
        }
    }
    Icon {
        x: bubble.x + 12; y: bubble.y + (bubble.height - height) / 2
        width: 15; height: 15
        name: root.isNotice ? "Barrageicon-quillalive" : ""
        color: "#f35050"
    }
    Text {
        x: bubble.x + (root.isNotice ? 37 : root.isMirrored ? 15 : 16); y: 10
        width: App.BarrageSizeCalculator.maxBarrageMessageWidthWithType(root.type, root.width); height: bubble.height
        text: root.title
        color: root.orientation === 0 ? App.Colors.ink : root.isNotice ? "#f35050" : "white"
        font.pixelSize: App.BarrageSizeCalculator.FontPixels
        horizontalAlignment: Text.AlignLeft
        verticalAlignment: Text.AlignVCenter
        wrapMode: Text.WrapAnywhere
        maximumLineCount: 2
        elide: Text.ElideRight
    }
}
