import QtQuick
import Zoderi.OrvoPlayer as App

Rectangle {
    id: root
    required property App.KXVideoQueuePlayerViewTemple view
    visible: !view.isHidden
    color: "black"
    App.Face { of: root.view.playerLayerView; anchors.fill: parent }
}
