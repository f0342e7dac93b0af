import QtQuick
import QtQuick.Templates as T
import Zoderi.Looks

// A word in a thin frame, in a bar over the picture.
T.AbstractButton {
    id: root
    implicitWidth: Math.min(120, Math.max(60, implicitContentWidth + 24))
    implicitHeight: 50
    horizontalPadding: 8
    opacity: pressed ? 0.55 : 1
    background: Item {
        Rectangle {
            anchors.centerIn: parent
            width: parent.width - 4; height: 26
            radius: 13
            color: "#33000000"
            border { width: 1; color: "#ccffffff" }
        }
    }
    contentItem: Text {
        text: root.text
        horizontalAlignment: Text.AlignHCenter
        verticalAlignment: Text.AlignVCenter
        elide: Text.ElideRight
        color: "white"
        font.pixelSize: 12
    }
}
