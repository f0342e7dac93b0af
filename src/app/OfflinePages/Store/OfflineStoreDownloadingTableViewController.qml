import QtQuick
import Zoderi.Looks
import Zoderi.OfflinePages as App

OfflineStoreTable {
    id: root
    required property App.OfflineStoreDownloadingTableViewController view
    page: view
    stripHeight: 40

    Rectangle { anchors.fill: parent }
    IconButton {
        objectName: "pauseButton"
        anchors.fill: parent
        iconSize: 20
        name: root.view.isPauseButtonSelected ? "download-allstart" : "download-pause"
        text: root.view.isPauseButtonSelected ? "全部启动" : "全部暂停"
        onClicked: root.view.pauseAllTask()
    }
    Rectangle { width: parent.width; height: 1; color: App.Colors.line }
}
