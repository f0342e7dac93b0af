import QtQuick
import QtQuick.Templates as T
import Zoderi.Looks
import Zoderi.UIHelpper as App

// A word to tap, as wide as the word. Without padding and a least width, it is just the word.
T.AbstractButton {
    id: root
    property bool isChosen
    property size minSize: Qt.size(0, 0)
    property size maxSize: Qt.size(Infinity, 35)        // of the word
    implicitWidth: Math.max(minSize.width, leftPadding + rightPadding + Math.min(Math.ceil(implicitContentWidth), maxSize.width))
    implicitHeight: Math.max(minSize.height, maxSize.height)
    focusPolicy: Qt.TabFocus
    contentItem: Text {
        text: root.text
        color: root.isChosen || root.pressed ? App.Colors.accent : "#202020"
        font.pixelSize: 14
        elide: Text.ElideRight
        horizontalAlignment: Text.AlignHCenter
        verticalAlignment: Text.AlignVCenter
    }
}
