pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.Looks
import Zoderi.BrowsingPages as App

TouchesScrollView {
    id: root
    required property App.FilterCell view
    readonly property Item selectedButton: buttons.count > 0 ? buttons.itemAt(view.selectedIndex) : null
    implicitHeight: view.height
    contentWidth: strip.x + strip.width + 15
    flickableDirection: Flickable.HorizontalFlick
    boundsBehavior: contentWidth > width ? Flickable.DragAndOvershootBounds : Flickable.StopAtBounds

    Item {
        x: strip.x; height: root.height
        ChoiceBox {
            id: box
            slides: false                               // until the viewer chooses
            visible: root.selectedButton !== null
            x: root.selectedButton ? root.selectedButton.x : 0
            width: root.selectedButton ? root.selectedButton.width : 0
        }
    }
    Row {
        id: strip
        x: 10
        spacing: 15
        Repeater {
            id: buttons
            model: root.view.names
            AutoFitButton {
                required property int index
                required property string modelData
                objectName: "filter " + modelData
                text: modelData
                horizontalPadding: 5
                minSize: Qt.size(34, 35)
                maxSize: Qt.size(root.width, 35)
                isChosen: index === root.view.selectedIndex
                onClicked: { box.slides = true; root.view.selectFilter(index) }
            }
        }
    }
}
