pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.Looks
import Zoderi.UserPages as App

RecordEditorFrame {
    id: root
    required property App.EditPlayRecordViewController view
    editor: view
    emptyImage: "no-history-icon"
    emptyTips: "暂无播放记录"
    delegate: UserRow {
        id: cell
        required property var row
        required property int index
        readonly property bool isHeader: row.videoId === undefined
        width: root.width
        height: isHeader ? 38 : 55
        enabled: !isHeader
        color: "transparent"
        lineInset: isHeader ? 28 : 50
        onClicked: root.view.didSelectRow(index)
        SelectMark { visible: !cell.isHeader; isSelected: cell.row.isSelected === true }
        Text {
            x: cell.lineInset; y: cell.isHeader ? 10 : 7
            width: root.width - x - 15
            text: cell.row.title ?? ""
            color: cell.isHeader ? "#aaaaaa" : App.Colors.ink
            font { pixelSize: 15; bold: cell.isHeader }
            elide: Text.ElideRight
        }
        Text {
            x: 50; y: 30
            width: root.width - 65
            text: cell.row.time ?? ""
            color: App.Colors.grey
            font.pixelSize: 12
            elide: Text.ElideRight
        }
    }
}
