import QtQuick
import QtQuick.Templates as T

// Lies over something to tap. Unlike a MouseArea's, its place is on the Tab key's way.
T.AbstractButton {
    anchors.fill: parent
    focusPolicy: Qt.TabFocus                    // a tap doesn't end the editing of a text
    onDoubleClicked: {}                         // handled: two taps do it once
}
