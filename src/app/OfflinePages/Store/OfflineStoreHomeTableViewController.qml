import QtQuick
import Zoderi.Looks
import Zoderi.OfflinePages as App

Item {
    id: root
    required property App.OfflineStoreHomeTableViewController view

    OfflineStoreTable {
        anchors.fill: parent
        page: root.view
        stripHeight: 30
        Rectangle { anchors.fill: parent; color: "#e4e5e9" }
        Rectangle { width: parent.width * root.view.diskAvailableView; height: parent.height; color: "#dadbdf" }
        Text { anchors.centerIn: parent; text: root.view.diskSpaceLabel; color: App.Colors.faint; font.pixelSize: 11 }
    }
    NoDataView {
        objectName: "noCacheImageView"
        anchors { fill: parent; bottomMargin: 60 }
        visible: root.view.rows.count === 0
        image: "NoCacheIcon"
        tips: "还没有缓存的视频"
    }
}
