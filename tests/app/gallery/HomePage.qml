import QtQuick
import Zoderi.UIHelpper as App

Item {
    id: root
    required property var view
    App.Face { anchors.fill: parent; of: root.view.slideSwitchView }
}
