import QtQuick
import Zoderi.Looks
import Zoderi.UIHelpper as App

// The seconds until a break in the film.
Rectangle {
    id: root
    required property int seconds                       // below 0: none is near
    visible: seconds >= 0
    implicitWidth: words.width + 24
    implicitHeight: 28
    color: "#b3000000"
    Row {
        id: words
        anchors.centerIn: parent
        spacing: 7
        Text { width: Math.max(15, implicitWidth); text: root.seconds; color: App.Colors.accent; font.pixelSize: 13 }
        Text { text: "休息一下,稍后继续"; color: "white"; font.pixelSize: 13 }
    }
}
