import QtQuick
import QtQuick.Templates as T
import Zoderi.UIHelpper as App

// A row of the user's pages to tap, with a line under it.
T.AbstractButton {
    id: root
    property color color: "white"
    property color lineColor: App.Colors.line
    property real lineInset: 0
    focusPolicy: Qt.TabFocus
    onDoubleClicked: {}                         // handled: two taps do it once
    background: Rectangle {
        color: root.pressed ? App.Colors.line : root.color
        Rectangle { x: root.lineInset; y: root.height - 1; width: root.width - x; height: 1; color: root.lineColor; opacity: 0.7 }
    }
}
