pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.Looks
import Zoderi.UserPages as App

Item {
    id: root
    required property App.MemberCenterViewController view

    PhoneTable {
        anchors { fill: parent; bottomMargin: 5 }
        view: root.view
        loadingOffset: -25
        model: root.view.rows
        delegate: Column {
            id: row
            required property QtObject view
            required property int index
            readonly property int section: [0, 1, -1, 2][index] ?? -1       // that begins with it
            width: ListView.view.width
            Item {
                width: parent.width; height: 10
                visible: row.section >= 0
                MemberLine { visible: row.section === 2 || (row.section === 1 && root.view.isMember) }
                MemberLine { y: 9; visible: row.section !== 0 || root.view.isMember }
            }
            App.Face { of: row.view; width: parent.width; height: item ? item.implicitHeight : 0 }
        }
    }
}
