import QtQuick
import Zoderi.Looks
import Zoderi.BarrageViews as App

Item {
    id: root
    required property App.AnchorBarrageView view
    implicitHeight: message.lineCount > 1 ? 58 : 41

    Rectangle {
        id: content
        width: parent.width; height: parent.height - 7
        radius: 6
        color: root.view.contentView
        WebImage {
            width: 34; height: parent.height
            radius: 6
            url: root.view.userHeaderImgView
            placeholder: content.height === 51 ? "largeBarrage" : "smallBarrage"
            background: "#22000000"
            fades: false
        }
        Text {
            id: message
            objectName: "messageLabel"
            x: 43; width: parent.width - 52
            anchors.verticalCenter: parent.verticalCenter
            text: root.view.messageLabel
            color: "white"
            font.pixelSize: 14
            wrapMode: Text.WrapAnywhere
            maximumLineCount: 2
            elide: Text.ElideRight
        }
    }
}
