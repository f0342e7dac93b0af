pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.Looks
import Zoderi.UserPages as App

BottomSheet {
    id: root
    readonly property App.DefinitionView chooser: view
    dim: 0.3
    sheetHeight: 135

    Column {
        Repeater {
            model: root.chooser.names
            DefineSelcetCell {
                required property string modelData
                required property int index
                width: root.width
                text: modelData
                isSelected: index === root.chooser.selectedRow
                onClicked: root.chooser.didSelectRow(index)
            }
        }
    }
}
