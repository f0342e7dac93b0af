import QtQuick
import Zoderi.Looks
import Zoderi.UserPages as App

// An editor's rows above its bar.
Rectangle {
    id: root
    required property App.RecordEditor editor
    property alias delegate: table.delegate
    property alias emptyImage: table.emptyImage
    property alias emptyTips: table.emptyTips

    RecordTable {
        id: table
        anchors { fill: parent; bottomMargin: 50 }
        model: root.editor.rows
        isEmpty: root.editor.isEmpty
        isLoadFailed: root.editor.isLoadFailed
        onRetried: root.editor.loadAgain()
    }
    Rectangle { y: root.height - 50; width: root.width; height: 1; color: App.Colors.line }
    TextButton {
        objectName: "selectAllButton"
        y: root.height - 49; width: root.width / 2; height: 49
        text: root.editor.isSelectedAll ? "取消全选" : "全部选择"
        color: App.Colors.ink
        onClicked: root.editor.selectAll()
    }
    Rectangle { x: Math.round(root.width / 2); y: root.height - 37; width: 1; height: 24; color: App.Colors.line }
    TextButton {
        objectName: "doDeleteButton"
        x: root.width / 2; y: root.height - 49; width: root.width / 2; height: 49
        text: "删除 (" + root.editor.selectedNumber + ")"
        enabled: root.editor.selectedNumber > 0
        onClicked: root.editor.doDelete()
    }
}
