import QtQuick
import Zoderi.Looks
import Zoderi.UIHelpper as App

TextButton {
    height: 34
    color: App.Colors.ink
    font.pixelSize: 14
    leftPadding: 6; rightPadding: 6
    Rectangle { anchors.fill: parent; z: -2; radius: 3; color: "#f4f5f9" }
}
