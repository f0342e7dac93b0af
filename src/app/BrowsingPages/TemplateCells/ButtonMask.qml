import QtQuick
import Zoderi.Looks

// Lies over what is to be tapped, and darkens it meanwhile; but not when a finger only starts to scroll there.
TapArea {
    id: root
    property real radius: 3
    background: Rectangle {
        radius: root.radius
        color: root.pressed ? "#66000000" : "transparent"
        Behavior on color { SequentialAnimation { PauseAnimation { duration: 50 } ColorAnimation { duration: 50 } } }
    }
}
