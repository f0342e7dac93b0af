pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.MainView as App
import Zoderi.Looks

Rectangle {
    id: root
    required property App.MainTabBar view
    implicitHeight: 50
    color: "white"

    MouseArea { anchors.fill: parent }              // between the buttons
    Rectangle { width: parent.width; height: 1; color: App.Colors.line }
    Repeater {
        id: buttons
        model: root.view.items
        IconButton {
            id: button
            required property App.TabBarItem view
            required property int index
            objectName: "tab" + index
            x: index * width
            y: 1
            width: root.width / buttons.count
            height: 49
            under: true
            font.pixelSize: 10
            name: view.image + (view.isSelected ? "-selected" : "")
            text: view.title
            color: view.isSelected ? App.Colors.accent : App.Colors.grey
            onClicked: view.click()
            Rectangle {
                x: button.width / 2 + 9
                y: 5
                width: 8; height: 8; radius: 4
                color: App.Colors.accent
                visible: button.view.hasRedView
            }
        }
    }
}
