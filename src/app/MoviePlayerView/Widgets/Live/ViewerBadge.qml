import QtQuick
import Zoderi.Looks

// A few words on a dark pill over the picture: how many watch, or how long it still takes.
Rectangle {
    property alias text: words.text
    property alias font: words.font
    visible: text !== ""
    implicitWidth: Math.ceil(words.implicitWidth) + 16
    implicitHeight: 17
    radius: 8
    color: "#66000000"
    Text { id: words; anchors.centerIn: parent; color: "white"; font.pixelSize: 11 }
}
