import QtQuick
import Zoderi.Looks
import Zoderi.Unused
import Zoderi.Unused as App

OlderOfflineTable {
    id: root
    required property App.OfflineStoreDownloadTableViewController view
    page: view
    barHeight: tableTitleView.height

    OfflineStoreDownloadTitleView {
        id: tableTitleView
        width: parent.width
        enabled: root.view.rows.count > 0
        isSelected: root.view.isPauseButtonSelected
        onPauseAction: root.view.pauseAllTask()
    }
}
