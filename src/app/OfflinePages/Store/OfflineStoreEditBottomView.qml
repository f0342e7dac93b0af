import QtQuick
import Zoderi.Looks
import Zoderi.OfflinePages as App

// The bar of edit mode: all or none, and away with them.
Rectangle {
    id: root
    required property App.OfflineStoreTableViewController page
    readonly property int selectedCount: page.rows.selectedCount
    height: 40

    MouseArea { anchors.fill: parent }
    TextButton {
        objectName: "selectAllButton"
        width: parent.width / 2; height: parent.height
        text: root.page.rows.isAllSelected ? "取消全选" : "全选"
        color: App.Colors.ink
        font.pixelSize: 14
        onClicked: root.page.selectAllAction()
    }
    TextButton {
        objectName: "deleteButton"
        x: width; width: parent.width / 2; height: parent.height
        text: enabled ? "删除(" + root.selectedCount + ")" : "删除"
        enabled: root.selectedCount > 0
        opacity: enabled ? 1 : 0.5
        font.pixelSize: 14
        onClicked: root.page.deleteAction()
    }
    Rectangle { width: parent.width; height: 1; color: App.Colors.line }
    Rectangle { anchors.centerIn: parent; width: 1; height: 20; color: App.Colors.line }
}
