pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.Looks
import Zoderi.OfflinePages as App

// An offline list over a strip, which holds what is put inside. In edit mode the edit bar takes the strip's place.
Rectangle {
    id: root
    required property App.OfflineStoreTableViewController page
    property real stripHeight: 0
    default property alias strip: bottomCustomView.data
    readonly property bool isEditing: page.isTableViewEditing
    color: App.Colors.page
    clip: true

    PhoneTable {
        anchors { fill: parent; bottomMargin: root.isEditing ? editBottomView.height : root.stripHeight }
        visible: root.page.rows.count > 0
        view: root.page
        color: App.Colors.page
        model: root.page.rows
        delegate: OfflineStoreUniversalCell {
            required property int index
            width: root.width
            isEditing: root.isEditing && !cell.isSummary
            onTapped: root.page.didSelectRow(index)
        }
    }
    Item {
        id: bottomCustomView
        anchors.bottom: parent.bottom
        width: parent.width; height: root.stripHeight
        visible: !root.isEditing
    }
    OfflineStoreEditBottomView {
        id: editBottomView
        property real lowered: root.isEditing ? 0 : 80
        Behavior on lowered { NumberAnimation { duration: 250; easing.type: Easing.OutQuad } }
        page: root.page
        y: parent.height - height + lowered
        width: parent.width
        visible: lowered < 80
    }
}
