import QtQuick
import QtQuick.Templates as T
import Zoderi.Looks
import Zoderi.UIHelpper as App

// A word in the middle, with a small picture to its right.
T.AbstractButton {
    id: root
    property string name
    property color color: App.Colors.ink
    spacing: 2
    focusPolicy: Qt.TabFocus
    Text {
        id: title
        anchors.centerIn: parent
        width: Math.min(implicitWidth, root.width - 16)
        text: root.text
        color: root.color
        font.pixelSize: 14
        elide: Text.ElideRight
    }
    Icon {
        anchors { left: title.right; leftMargin: root.spacing; verticalCenter: parent.verticalCenter }
        width: 16; height: 16
        name: root.name
    }
}
