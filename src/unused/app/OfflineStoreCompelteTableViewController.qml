import QtQuick
import Zoderi.Looks
import Zoderi.Unused
import Zoderi.Unused as App

OlderOfflineTable {
    id: root
    required property App.OfflineStoreCompelteTableViewController view
    readonly property int stage: view.tableTitleView ? view.tableTitleView.stage : App.OfflineStoreCompleteTitleView.Folded
    page: view
    barHeight: stage === App.OfflineStoreCompleteTitleView.MakingRoom || stage === App.OfflineStoreCompleteTitleView.Unfolded ? bar.height : 0
    Behavior on barHeight { NumberAnimation { duration: 250; easing.type: Easing.OutQuad } }

    App.Face { id: bar; width: parent.width; height: 59; of: root.view.tableTitleView }
}
