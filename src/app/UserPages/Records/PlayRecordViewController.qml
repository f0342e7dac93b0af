pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.Looks
import Zoderi.UserPages as App

RecordTable {
    id: root
    required property App.PlayRecordViewController view
    model: view.rows
    isEmpty: view.isEmpty
    isLoadFailed: view.isLoadFailed
    onRetried: view.loadAgain()
    emptyImage: "no-history-icon"
    emptyTips: "暂无播放记录"
    delegate: Item {
        id: cell
        required property var row
        required property int index
        readonly property bool isTitle: row.section !== undefined
        width: root.width
        height: isTitle ? 32 : record.height
        Text {
            x: 15; y: 12
            visible: cell.isTitle
            text: cell.row.title ?? ""
            color: ["#fc6e0f", "#29a28c", "#61afea"][Math.min(cell.row.section ?? 0, 2)]
            font { pixelSize: 15; bold: true }
        }
        PlayRecordCell { id: record; width: parent.width; visible: !cell.isTitle; row: cell.row; onClicked: root.view.didSelectRow(cell.index) }
    }
}
