import QtQuick
import Zoderi.Looks
import Zoderi.UserPages as App

Item {
    id: root
    required property App.MemberListPage view

    PhoneTable {
        id: table
        anchors.fill: parent
        view: root.view
        loadingOffset: -25
        model: root.view.rows
        delegate: App.Face {
            required property QtObject view
            of: view
            width: ListView.view.width; height: 70
        }
        LoadFailedView {
            readonly property real headerHeight: table.list.headerItem?.height ?? 0
            parent: table.list.contentItem
            y: table.list.originY + headerHeight
            width: table.width; height: table.height - headerHeight
            visible: root.view.isLoadFailed
            pull: root.view.topRefreshView
        }
    }
}
