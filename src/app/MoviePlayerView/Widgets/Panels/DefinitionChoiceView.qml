pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.PlayerWidgets as App
import Zoderi.Looks

SlideSheet {
    id: root
    required property App.DefinitionChoiceView view
    sheet: view
    Flickable {
        id: names
        anchors.centerIn: parent
        width: Math.min(strip.width, parent.width); height: strip.height
        contentWidth: strip.width
        Row {
            id: strip
            spacing: 20
            Repeater {
                model: root.view.names
                IconButton {
                    id: button
                    required property int index
                    required property string modelData
                    readonly property bool isChosen: modelData === root.view.choiceName
                    objectName: "definition " + modelData
                    width: 120; height: 70
                    text: modelData
                    LayoutMirroring.enabled: true       // the tick behind the word
                    LayoutMirroring.childrenInherit: true
                    name: isChosen ? "definition-select-icon" : ""
                    font.pixelSize: 21
                    color: isChosen ? App.Colors.accent : "white"
                    onClicked: root.view.clickDefineButton(button.index)
                }
            }
        }
    }
    ListWheel { flickable: names; across: true }
}
