pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.Looks
import Zoderi.OfflinePages as App

// The rows of one of the older lists, under a bar that covers `barHeight` of it.
Rectangle {
    id: root
    required property App.OfflineStoreTableViewController page
    property real barHeight: 0
    color: App.Colors.page

    PhoneTable {
        anchors { fill: parent; topMargin: root.barHeight }
        view: root.page
        color: App.Colors.page
        model: root.page.rows
        delegate: OfflineStoreCell {
            required property int index
            width: root.width
            isEditing: root.page.isTableViewEditing
            highlights: !isEditing
            isCompact: cell.isUnfinished && !isEditing
            onTapped: root.page.didSelectRow(index)
        }
    }
}
