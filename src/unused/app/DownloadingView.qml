pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.Looks
import Zoderi.Unused
import Zoderi.Unused as App

Item {
    id: root
    required property App.DownloadingView view
    clip: true

    Item {                                      // in the room that the first row leaves, and away with it
        y: Math.min(0, tableView.originY - tableView.contentY)
        width: parent.width; height: 40
        Icon { x: 40; anchors.verticalCenter: parent.verticalCenter; width: 14; height: 14; name: "tips-down" }
        Text {
            x: 50; width: 220; anchors.verticalCenter: parent.verticalCenter
            horizontalAlignment: Text.AlignHCenter
            text: "可以到“缓存”页查看管理缓存的视频"
            color: "#666666"
            font.pixelSize: 12
        }
    }
    NoDataView {
        objectName: "noDataView"
        anchors.fill: parent
        visible: root.view.rows.count === 0
        image: "no-cache-icon"
        tips: "WiFi下离线缓存视频，无网络时也能观看"
    }
    ListView {
        id: tableView
        anchors.fill: parent
        model: root.view.rows
        delegate: Item {
            id: row
            required property var cell
            required property int index
            width: root.width
            height: index === 0 ? 110 : 75
            OfflineStoreCell {
                anchors.bottom: parent.bottom
                width: parent.width
                cell: row.cell
                isSelected: false
                ground: "transparent"
                isCompact: true
                hasFirstLine: row.index === 0
                onTapped: root.view.cellAction(row.index)
            }
        }
    }
}
