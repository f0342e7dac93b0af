import QtQuick
import Zoderi.OrvoPlayer as App

Rectangle {
    id: root
    required property App.KXVideoPlayerViewTemple view
    color: "black"
    App.Face { of: root.view.playerLayerView; anchors.fill: parent }
}
