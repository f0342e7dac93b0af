import QtQuick
import Zoderi.Looks
import Zoderi.AnchorLivingPlayer as App

LiveFullScreenLayer {
    id: root
    required property App.AncLivingLargeControlView view
    controls: view
    hasTitle: false
    bottomButtons: Item { width: 61; height: 1; visible: root.view.leavesRoomForCoin }
    foreground: App.Face { anchors.fill: parent; of: root.view.barrageLargeView }      // a bar would take its buttons' taps
}
