import QtQuick
import Zoderi.Looks
import Zoderi.UIHelpper as App

// The white card of a panel. The panel around it leaves room for the close button on its corner.
Rectangle {
    id: root
    property bool hasFooter: true               // a line above the buttons in its last 50 points
    property bool isClosable: true
    property bool isBusy: false                 // it fades, and can still be closed
    signal closeClicked()
    default property alias content: body.data   // before the close button on the Tab key's way
    x: 10
    y: 14
    width: 300
    radius: 7

    Rectangle { visible: root.hasFooter; y: root.height - 44; width: root.width; height: 1; color: App.Colors.line }
    Item { id: body; anchors.fill: parent; enabled: !root.isBusy }
    Rectangle {
        anchors.fill: parent
        visible: root.isBusy
        radius: root.radius
        color: "#b3ffffff"
        LoadingAnimateView { anchors.centerIn: parent; width: 36; height: 36; running: parent.visible; color: App.Colors.accent }
    }
    IconButton {
        objectName: "closeButton"
        visible: root.isClosable
        x: root.width - 20; y: -14
        width: 30; height: 30
        name: "close-icon"
        iconSize: 14
        onClicked: root.closeClicked()
        Rectangle { anchors.centerIn: parent; z: -1; width: 26; height: 26; radius: 13; color: App.Colors.bar; border { width: 1.5; color: "white" } }
    }
}
