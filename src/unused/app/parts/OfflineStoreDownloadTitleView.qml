import QtQuick
import Zoderi.Looks
import Zoderi.UIHelpper as App

// Above the older downloading list: one button that pauses or starts all.
Rectangle {
    id: root
    property bool isSelected: false
    signal pauseAction()
    height: 44

    TextButton {
        objectName: "pauseButton"
        anchors.fill: parent
        text: root.isSelected ? "全部启动" : "全部暂停"
        color: pressed || root.isSelected || !enabled ? App.Colors.accent : App.Colors.ink
        font.pixelSize: 14
        onClicked: root.pauseAction()
    }
    Rectangle { y: parent.height - 1; width: parent.width; height: 1; color: App.Colors.line }
}
