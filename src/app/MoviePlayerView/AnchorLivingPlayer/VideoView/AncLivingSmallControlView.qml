import QtQuick
import Zoderi.Looks
import Zoderi.AnchorLivingPlayer as App

Item {
    id: root
    required property App.AncLivingSmallControlView view
    LivePortraitLayer { id: bars; anchors.fill: parent; controls: root.view }
    App.Face { anchors.fill: parent; visible: !bars.hasPanel; of: root.view.barrageSmallView }     // a bar would take the coin's taps
}
