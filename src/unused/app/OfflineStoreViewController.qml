import QtQuick
import Zoderi.Unused as App

Rectangle {
    id: root
    required property App.OfflineStoreViewController view
    color: App.Colors.page

    App.Face {
        anchors.centerIn: parent
        width: item ? item.implicitWidth : 0; height: item ? item.implicitHeight : 0
        of: root.view.noCacheView
    }
    App.Face { anchors.fill: parent; of: root.view.contentViewController }
}
