import QtQuick
import Zoderi.Looks
import Zoderi.Unused
import Zoderi.Unused as App

OlderOfflineTable {
    id: root
    required property App.OfflineStoreEditTableViewController view
    readonly property int selectedCount: view.rows.selectedCount
    page: view
    barHeight: tableTitleView.height

    OfflineStoreEditTitleView {
        id: tableTitleView
        width: parent.width
        isAllSelected: root.view.rows.isAllSelected
        selectAllButton {
            enabled: root.view.rows.count > 0
            text: !tableTitleView.isAllSelected ? "全部选择" : root.view.wasAllSelectedAtOnce ? "取消全选 " : "取消全选"
            onClicked: root.view.selectAllAction()
        }
        deleteButton {
            enabled: root.selectedCount > 0
            text: root.selectedCount > 0 ? "删除 (" + root.selectedCount + ")" : "删除"
            onClicked: root.view.deleteAction()
        }
    }
}
