import QtQuick
import Zoderi.Looks

// A word or two on a picture, no wider than it.
Rectangle {
    id: root
    property alias text: label.text
    property real maximumWidth
    width: Math.min(label.implicitWidth + 10, maximumWidth)
    height: 18
    visible: text !== ""
    color: "#a6000000"
    radius: 3
    Text {
        id: label
        anchors { fill: parent; leftMargin: 5; rightMargin: 5 }
        verticalAlignment: Text.AlignVCenter
        elide: Text.ElideRight
        color: "white"
        font.pixelSize: 11
    }
}
