import QtQuick
import Zoderi.Looks
import Zoderi.PlayerWidgets as App

// Its owner gives it the size it has when open, at the layer's right edge.
Item {
    id: root
    required property App.InteractionTipsView view
    readonly property real closeWidth: 35
    visible: !view.isHidden

    Rectangle {
        id: banner
        objectName: "interactionTip"
        property real out: root.view.isIn ? 0 : 1
        x: parent.width - width * (1 - out)
        width: root.view.isExpanded ? parent.width : root.closeWidth + height
        height: parent.height
        color: "#b3000000"
        opacity: root.view.isDimmed ? 0.5 : 1
        Behavior on out { NumberAnimation { duration: 200 } }
        Behavior on width { enabled: !root.view.isExpanded; NumberAnimation { duration: 300; easing.type: Easing.InOutQuad } }
        Behavior on opacity { enabled: root.view.isDimmed; NumberAnimation { duration: 300 } }

        MouseArea { anchors.fill: parent; onClicked: root.view.click() }
        WebImage { width: height; height: parent.height; url: root.view.tipsIcon; fits: true; background: "transparent" }
        Text {
            x: height + 10; width: root.width - x - root.closeWidth; height: parent.height
            visible: root.view.isExpanded
            text: root.view.tipsLabel
            color: "white"
            style: Text.Raised; styleColor: "#33000000"
            font.pixelSize: height > 40 ? 15 : 12
            lineHeightMode: Text.FixedHeight; lineHeight: font.pixelSize + 4
            wrapMode: Text.Wrap; maximumLineCount: 2; elide: Text.ElideRight
            verticalAlignment: Text.AlignVCenter
        }
        IconButton {
            objectName: "interactionTipClose"
            anchors.right: parent.right
            width: root.closeWidth; height: parent.height
            name: "interaction-close-icon"
            iconSize: 18
            onClicked: root.view.clickClose()
        }
    }
}
