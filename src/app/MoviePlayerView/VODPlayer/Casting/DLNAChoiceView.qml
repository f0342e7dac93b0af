pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Templates as T
import Zoderi.VODPlayer as App
import Zoderi.Looks

BottomSheet {
    id: root
    readonly property App.DLNAChoiceView chooser: view
    dim: 0.2
    sheetHeight: height - Math.ceil(width * 0.5625)     // the player stays in view

    ListView {
        id: renderers
        anchors { fill: parent; topMargin: 35 }
        clip: true
        model: root.chooser.renderers
        delegate: T.AbstractButton {
            id: row
            required property int index
            required property string name
            required property bool isCurrent
            objectName: "renderer " + name
            width: root.width; height: 45
            focusPolicy: Qt.TabFocus
            onClicked: root.chooser.didSelectRow(index)
            Rectangle { anchors.fill: parent; visible: row.pressed || row.visualFocus; color: App.Colors.line }
            Icon {
                x: 15; anchors.verticalCenter: parent.verticalCenter
                width: 20; height: 20
                name: row.isCurrent ? "dlan-device-small-selected" : "dlan-device-small-nor"
                color: row.isCurrent ? App.Colors.accent : App.Colors.ink
            }
            Text {
                anchors { left: parent.left; right: parent.right; margins: 45; verticalCenter: parent.verticalCenter }
                text: row.name
                elide: Text.ElideRight
                font.pixelSize: 14
                color: row.isCurrent ? App.Colors.accent : App.Colors.ink
            }
            Icon {
                anchors { right: parent.right; rightMargin: 15; verticalCenter: parent.verticalCenter }
                width: 17; height: 17
                visible: row.isCurrent
                name: "ChoiceOrange"
            }
            Rectangle { x: 45; anchors.bottom: parent.bottom; width: parent.width; height: 1; color: App.Colors.line }
        }
    }
    ListWheel { flickable: renderers }
    Item {
        width: parent.width; height: 35
        Text { anchors.centerIn: parent; text: "请选择要投屏的设备"; color: "#666666"; font.pixelSize: 14 }
        Rectangle { anchors.bottom: parent.bottom; width: parent.width; height: 1; color: App.Colors.line }
        IconButton {
            objectName: "closeRenderers"
            anchors.right: parent.right
            width: 35; height: 35
            iconSize: 16
            name: "halfscreen-close-icon"
            onClicked: root.chooser.clickBackButton()
        }
    }
}
