import QtQuick
import QtQuick.Templates as T
import Zoderi.UIHelpper as App

// Lies over what is to be tapped, and darkens it meanwhile.
T.AbstractButton {
    id: root
    property real radius: 3
    anchors.fill: parent
    focusPolicy: Qt.TabFocus
    background: Rectangle {
        radius: root.radius
        color: root.pressed ? "#66000000" : "transparent"
        border { width: root.visualFocus ? 2 : 0; color: App.Colors.accent }
    }
}
