import QtQuick

// What a BottomPanel's looks stand in: the sheet rises, the rest is dimmed, and a tap beside it closes.
Item {
    id: root
    required property var view
    default property alias content: sheet.data
    property alias color: sheet.color
    property real dim: 0.4
    property real sheetHeight: sheet.childrenRect.height

    property bool raised: false
    Component.onCompleted: raised = Qt.binding(() => view.isUp)

    Rectangle {
        anchors.fill: parent
        color: "black"
        opacity: root.raised ? root.dim : 0
        Behavior on opacity { NumberAnimation { duration: 300 } }
        MouseArea { anchors.fill: parent; onClicked: root.view.cancel(); onWheel: {} }
    }
    Rectangle {
        id: sheet
        width: parent.width
        height: root.sheetHeight
        y: root.raised ? parent.height - height : parent.height
        Behavior on y { NumberAnimation { duration: 300; easing.type: Easing.OutCubic } }
        MouseArea { anchors.fill: parent; z: -1; onWheel: {} }
    }
}
