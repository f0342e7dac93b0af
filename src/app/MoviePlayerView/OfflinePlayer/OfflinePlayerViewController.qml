import QtQuick
import Zoderi.OfflinePlayer as App

Rectangle {
    id: root
    required property App.OfflinePlayerViewController view
    color: "black"
    App.Face { anchors.fill: parent; of: root.view.playerView }
}
