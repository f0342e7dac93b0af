import QtQuick
import Zoderi.Looks
import Zoderi.UIHelpper as App

// Above an edit list: all or none, and away with them.
Rectangle {
    id: root
    property alias selectAllButton: selectAll
    property alias deleteButton: remove
    property bool isAllSelected: false
    height: 44

    TextButton {
        id: selectAll
        objectName: "selectAllButton"
        x: 4; height: parent.height
        color: pressed || root.isAllSelected ? App.Colors.accent : App.Colors.ink
        font.pixelSize: 14
    }
    TextButton {
        id: remove
        objectName: "deleteButton"
        anchors { right: parent.right; rightMargin: 12; verticalCenter: parent.verticalCenter }
        height: 30
        filled: true
        font.pixelSize: 14
    }
    Rectangle { y: parent.height - 1; width: parent.width; height: 1; color: App.Colors.line }
}
