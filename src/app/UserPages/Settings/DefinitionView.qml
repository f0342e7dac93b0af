pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.Looks
import Zoderi.UserPages as App

Item {
    id: root
    required property App.DefinitionView view
    property real raised: view.isUp ? 1 : 0
    Behavior on raised { NumberAnimation { duration: 200; easing.type: Easing.InOutQuad } }

    Rectangle { anchors.fill: parent; color: "black"; opacity: 0.3 * root.raised }
    MouseArea { anchors.fill: parent; onClicked: root.view.goBack(); onWheel: {} }
    Column {
        y: root.height - 135 * root.raised
        Repeater {
            model: root.view.names
            DefineSelcetCell {
                required property string modelData
                required property int index
                width: root.width
                text: modelData
                isSelected: index === root.view.selectedRow
                onClicked: root.view.didSelectRow(index)
            }
        }
    }
}
