import QtQuick
import Zoderi.Looks
import Zoderi.UIHelpper as App

// What the cells of all offline lists stand in: a row to tap, whose content makes way for a tick in edit mode.
Rectangle {
    id: root
    required property var cell                  // an OfflineRow
    required property bool isSelected
    property bool isEditing: false
    property bool highlights: true
    property color ground: "white"
    property string tick: "seleted-black"
    property bool isPooled: false               // kept for another row: nothing in it may move
    default property alias content: cellView.data
    signal tapped()

    objectName: "offline row " + cell.key
    color: touch.pressed && highlights ? App.Colors.line : ground
    ListView.onPooled: isPooled = true
    ListView.onReused: isPooled = false

    property real shift: isEditing ? 1 : 0
    Behavior on shift {
        enabled: !root.isPooled
        NumberAnimation { duration: 250; easing.type: Easing.OutQuad }
    }
    TapArea { id: touch; onClicked: root.tapped() }
    Item {
        width: 44; height: parent.height
        opacity: root.shift
        visible: opacity > 0
        Rectangle {
            anchors.centerIn: parent
            width: 20; height: 20; radius: 10
            color: "transparent"
            border { width: 1; color: "#bbbbbb" }
            visible: !root.isSelected
        }
        Icon { anchors.centerIn: parent; name: root.tick; visible: root.isSelected }
    }
    Item {
        id: cellView
        x: 34 * root.shift
        width: parent.width - x; height: parent.height
    }
    Rectangle { x: 10; y: parent.height - 1; width: parent.width - 10; height: 1; color: App.Colors.line; opacity: 0.6 }
}
