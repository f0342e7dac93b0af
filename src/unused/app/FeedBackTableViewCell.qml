import QtQuick
import Zoderi.Looks
import Zoderi.Unused as App

Item {
    id: root
    required property App.FeedBackTableViewCell view
    readonly property bool isSingleLine: words.lineCount <= 1
    readonly property real textWidth: isSingleLine ? Math.ceil(words.contentWidth) + 10 : width - 139
    implicitHeight: 20 + bubble.height

    Icon { x: root.view.isReply ? 15 : root.width - 48; y: 20; width: 33; height: 33; name: root.view.isReply ? "feedback-wqtv-head" : "HeadDefault" }
    Item {
        id: bubble
        objectName: "msgBackgroundImg"
        readonly property color color: root.view.isReply ? "white" : "#ffdcc2"
        x: root.view.isReply ? 53 : root.isSingleLine ? root.width - root.textWidth - 78 : 77
        y: 20
        width: root.textWidth + 9
        height: root.isSingleLine ? 34 : Math.ceil(words.contentHeight) + 12
        Rectangle { x: root.view.isReply ? 2 : parent.width - 10; y: 13; width: 8; height: 8; rotation: 45; color: bubble.color }
        Rectangle { x: root.view.isReply ? 5 : 0; width: parent.width - 5; height: parent.height; radius: 5; color: bubble.color }
    }
    TextEdit {
        id: words
        x: bubble.x + (root.view.isReply ? 12 : 7); y: 26
        width: root.width - 149
        text: root.view.msgTextView
        textFormat: TextEdit.RichText
        color: root.view.isReply ? "black" : "#222222"
        font.pixelSize: 15
        wrapMode: TextEdit.Wrap
        readOnly: true
        selectByMouse: true
        onLinkActivated: (link) => root.view.openLink(link)
    }
}
