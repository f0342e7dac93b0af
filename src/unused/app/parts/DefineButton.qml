import QtQuick
import QtQuick.Templates as T
import Zoderi.Looks

// The name of a definition in a small frame, over a picture.
T.AbstractButton {
    id: root
    implicitWidth: 48
    implicitHeight: 40
    Icon {
        objectName: "side"
        y: 11.5
        width: 48; height: 17
        name: root.pressed ? "definition-side-pre" : "definition-side"
    }
    Text {
        x: 7
        width: root.width - 19; height: root.height
        text: root.text
        color: "white"
        font { pixelSize: 11; bold: true }
        verticalAlignment: Text.AlignVCenter
        elide: Text.ElideRight
    }
}
